import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useText } from '#client/tasks/fields/copy.ts'
import { type ManagedPlace, openCustomFieldManager } from '#client/tasks/shared/openCustomFieldManager.ts'
import { RiridaSliders } from '#client/ui/icons/RiridaSliders.ts'
import { ActionsThere, PlaceAction } from '#client/ui/sidebar/PlaceMenu.tsx'

/** Stands in the menu of a space, a folder or a list. */
export function CustomFieldsAction({ of, label }: { of: ManagedPlace; label?: string }) {
  const t = useText()
  const { canManageCustomFields, canDeleteCustomFields } = useWorkspaceAccess()
  if (!canManageCustomFields && !canDeleteCustomFields) return null
  return (
    <ActionsThere {...addressOf(of)}>
      <PlaceAction
        icon={RiridaSliders}
        label={label ?? t('Custom fields')}
        onSelect={() => openCustomFieldManager(of)}
      />
    </ActionsThere>
  )
}

function addressOf({ workspaceId, spaceId, folderId, listId }: ManagedPlace) {
  if (listId) return { kind: 'List', id: listId, workspaceId } as const
  if (folderId) return { kind: 'Folder', id: folderId, workspaceId } as const
  return { kind: 'Space', id: spaceId ?? '', workspaceId } as const
}
