import { useEffect } from 'react'
import { ErrorBoundary } from '#client/core/crashes/ErrorBoundary.tsx'
import { closeAllDialogs, useOpenDialogs } from '#client/ui/kit/createDialog.ts'

/** Whatever `createDialog` has opened. What fails in one takes nothing else along. */
export function OpenDialogs() {
  useEffect(() => closeAllDialogs, []) // the next person who signs in sees nothing of them
  return useOpenDialogs().map(({ key, element }) => (
    <ErrorBoundary key={key} name="dialog" fallback={() => null}>
      {element}
    </ErrorBoundary>
  ))
}
