import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { listErasedConsents } from '#client/crm/consent/data.ts'

const nothing = () => Promise.resolve([])

/**
 * All that is noted of these numbers and addresses, also of customers who were erased since. A part of it could leave out an opt-out:
 * while `isUnread`, nobody knows what holds.
 */
export function useConsents(contact_keys: string[]) {
  const noted = useRecords(
    'CrmConsent',
    contact_keys.length ? { query: { contact_key: contact_keys }, sort: 'created_date' } : null,
    { isWhole: true },
  )
  const erased = useAnswer(
    contact_keys.length ? () => listErasedConsents({ contact_keys }) : nothing,
    ({ entity }) => entity === 'CrmConsent',
    contact_keys.join('\n'),
  )
  const error = noted.error ?? (erased.error as Error | undefined) ?? null
  return {
    consents: [...noted.records, ...(erased.answer ?? [])],
    isUnread: noted.hasMore || !erased.answer || (!noted.records.length && (noted.isLoading || !!error)),
    error,
    reload: () => {
      noted.reload()
      erased.reload()
    },
  }
}
