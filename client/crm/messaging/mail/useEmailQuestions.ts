import { useRecords } from '#client/core/data/useRecords.ts'
import type { SearchOf } from '#common/core/search.ts'

/** How many wait for an answer by email, in the mailboxes that the person may read. */
export function useEmailQuestions(query?: SearchOf<'CrmEmailQuestion'>['query']) {
  const { counts = {} } = useRecords('CrmEmailQuestion', { query, countBy: 'connection_id', limit: 1 })
  return Object.values(counts).reduce((sum, count) => sum + count, 0)
}
