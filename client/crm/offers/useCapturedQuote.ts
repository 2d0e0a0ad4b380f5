import { useSyncExternalStore } from 'react'
import { capturedPortalQuote } from '#client/core/navigation/portalLinks.ts'

function subscribe(listener: () => void) {
  window.addEventListener('hashchange', listener)
  return () => window.removeEventListener('hashchange', listener)
}

/** The secret of the quotation's link with which the customer has come, or an empty text. */
export const useCapturedQuote = () => useSyncExternalStore(subscribe, capturedPortalQuote)
