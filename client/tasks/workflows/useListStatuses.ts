import { useMemo } from 'react'
import { useRecord } from '#client/core/data/useRecord.ts'
import { effectiveListStatuses } from '#common/tasks/statusWorkflow.ts'

/** The statuses among which the tasks of a list choose, in their order. They follow what others change. */
export function useListStatuses(listId: string | null | undefined) {
  const { record: list } = useRecord('List', listId)
  const { record: space } = useRecord('Space', list?.space_id)
  return useMemo(() => effectiveListStatuses(space?.statuses, listId), [space?.statuses, listId])
}
