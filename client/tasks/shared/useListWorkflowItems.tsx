import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { EditPriorities, EditStatuses } from '#client/tasks/shared/WorkflowActions.tsx'
import type { RecordOf } from '#common/core/records.ts'

/** Items for the menus in which a task of the list gets its status and priority, if the person may change what is offered. */
export function useListWorkflowItems(list: RecordOf<'List'> | null | undefined) {
  const { canManageLists, canManageStatuses } = useWorkspaceAccess()
  if (!list) return {}
  const { id, space_id, name } = list
  const place = { scope: { type: 'list', id, space_id }, name } as const
  return {
    editStatuses: canManageStatuses && <EditStatuses {...place} />,
    editPriorities: canManageLists && <EditPriorities {...place} />,
  }
}
