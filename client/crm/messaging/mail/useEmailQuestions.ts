import { useRecords } from '#client/core/data/useRecords.ts'
import type { SearchOf } from '#common/core/search.ts'

/** How many wait for an answer by email, in the mailboxes that the person may read. Nobody answers from one that is disconnected. */
export function useEmailQuestions(query?: SearchOf<'CrmEmailQuestion'>['query']) {
  const { counts = {} } = useRecords('CrmEmailQuestion', { query, countBy: 'connection_id', limit: 1 })
  const id = Object.keys(counts).toSorted()
  const { records } = useRecords(
    'MailboxConnection',
    id.length ? { query: { id, disconnectedAt: null }, limit: id.length } : null,
  )
  return records.reduce((sum, mailbox) => sum + (counts[mailbox.id] ?? 0), 0)
}
