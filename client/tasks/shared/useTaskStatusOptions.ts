import { useMemo } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { usePersonalWorkflow } from '#client/tasks/shared/usePersonalWorkflow.ts'
import { createTaskStatusOptions } from '#common/tasks/taskStatusState.ts'

/** Finds the statuses among which a task chooses, for views that show tasks of many lists. */
export function useTaskStatusOptions() {
  const { records: spaces } = useRecords('Space', { sort: 'name' }, { isWhole: true })
  const { workflow } = usePersonalWorkflow()
  const personalStatuses = workflow?.statuses
  return useMemo(() => createTaskStatusOptions({ spaces, personalStatuses }), [spaces, personalStatuses])
}
