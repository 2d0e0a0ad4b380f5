/*
 * Works out which statuses a task can have from the workflows of its workspace and the place where
 * it lies.
 */
import { useMemo } from 'react'
import { useStatusWorkflows } from '#client/core/tasks/useStatusWorkflows.ts'
import type { RecordOf } from '#common/core/records.ts'
import { createStatusesResolver } from '#common/tasks/taskStatusState.ts'

/** Those that a task can have where it lies. */
export function useTaskStatuses({
  workspace_id,
  space_id,
  list_id,
  personal_list,
}: Pick<Partial<RecordOf<'Task'>>, 'workspace_id' | 'space_id' | 'list_id' | 'personal_list'>) {
  const workflows = useStatusWorkflows(workspace_id ?? undefined)
  // Depends on the single fields, so a new task object with the same place does not resolve the
  // statuses again.
  return useMemo(
    () => createStatusesResolver(workflows)({ space_id, list_id, personal_list }),
    [workflows, space_id, list_id, personal_list],
  )
}
