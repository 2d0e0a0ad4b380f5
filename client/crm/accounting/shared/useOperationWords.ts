/*
 * Turns the state code of an outside operation into a phrase in the reader's language. The table
 * of phrases and the lookup over it are built together and kept until t changes, so callers get
 * the same function from one render to the next.
 */
import { useMemo } from 'react'
import { useText } from '#client/crm/accounting/invoices/copy.ts'

/** How what somebody has started outside stands: drafts of invoices, messages, entries of phone books. */
export function useOperationWords() {
  const t = useText()
  return useMemo(() => {
    const states: Record<string, string | undefined> = {
      ACCEPTED: t('Provider accepted'),
      QUEUED: t('Awaiting submission'),
      SUBMITTING: t('Submission in progress'),
      SENDING: t('Submission in progress'),
      PARTIAL: t('Accepted for some recipients'),
      UNDELIVERABLE: t('Could not be delivered'),
      CONFLICT: t('Changed there meanwhile; review required'),
      UNKNOWN: t('Original result unconfirmed'),
      CONFIRMED: t('Original result confirmed'),
      CANCELLED: t('Cancelled before submission'),
      REJECTED: t('Original operation rejected'),
      NOT_SUBMITTED: t('Not submitted'),
      SENT: t('Submitted'),
      DELIVERED: t('Delivery reported'),
      FAILED: t('Attempt failed'),
      BLOCKED: t('Review required'),
    }
    // A code without an entry is still shown, inside a sentence: ARCHIVED would read as "Current
    // state: ARCHIVED".
    return (state: string) => states[state] ?? t('Current state: {0}', state)
  }, [t])
}
