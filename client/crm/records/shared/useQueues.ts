import { useRecords } from '#client/core/data/useRecords.ts'

/** All queues into which a ticket can come, and the one in which it stands. */
export function useQueues(queue_id?: string | null) {
  const from = useRecords('CrmQueue', { sort: 'created_date' })
  return { queues: from.records.filter(({ archived, id }) => !archived || id === queue_id), from }
}
