import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { PlaceAction } from '#client/spaces/shared/PlaceMenu.tsx'
import { openTaskPriorityManager } from '#client/tasks/shared/openTaskPriorityManager.ts'
import { useText } from '#client/tasks/workflows/copy.ts'
import { openStatusManager } from '#client/tasks/workflows/openStatusManager.ts'
import { RiridaFlag } from '#client/ui/icons/RiridaFlag.ts'
import { RiridaWorkflow } from '#client/ui/icons/RiridaWorkflow.ts'
import type { RecordOf } from '#common/core/records.ts'

/** Items for the menus in which a task of the list gets its status and priority, if the person may change what is offered. */
export function useListWorkflowItems(list: RecordOf<'List'> | null | undefined) {
  const t = useText()
  const { canManageLists } = useWorkspaceAccess()
  if (!list || !canManageLists) return {}
  const { id, space_id, name } = list
  const place = { scope: { type: 'list', id, space_id }, name } as const
  return {
    editStatuses: (
      <PlaceAction icon={RiridaWorkflow} label={t('Edit statuses')} onSelect={() => openStatusManager(place)} />
    ),
    editPriorities: (
      <PlaceAction icon={RiridaFlag} label={t('Edit priorities')} onSelect={() => openTaskPriorityManager(place)} />
    ),
  }
}
