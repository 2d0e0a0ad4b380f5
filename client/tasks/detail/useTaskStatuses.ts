import { useMemo } from 'react'
import { usePersonalWorkflow } from '#client/core/tasks/usePersonalWorkflow.ts'
import { usePlaces } from '#client/ui/destination/usePlaces.ts'
import type { RecordOf } from '#common/core/records.ts'
import { effectiveListStatuses } from '#common/tasks/statusWorkflow.ts'

/** Those that a task can have where it lies. */
export function useTaskStatuses({ workspace_id, space_id, list_id, personal_list }: RecordOf<'Task'>) {
  const workspaceId = workspace_id ?? undefined
  const { spaces } = usePlaces(workspaceId)
  const own = usePersonalWorkflow({ workspaceId, isWanted: !!personal_list })
  const { statuses } = (personal_list ? own.workflow : spaces.find(({ id }) => id === space_id)) ?? {}
  return useMemo(() => effectiveListStatuses(statuses, list_id), [statuses, list_id])
}
