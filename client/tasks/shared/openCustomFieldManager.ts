import { textIn } from '#client/tasks/fields/copy.ts'
import { createDialog } from '#client/ui/kit/createDialog.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { CustomFieldContext } from '#common/fields/customFields.ts'

export interface ManagedPlace extends CustomFieldContext {
  /** As people call it. */
  name: string
  /** Whose lists it is about, if it is a folder. */
  folderId?: string
  /** Begins with a new field. */
  isAdding?: boolean
  /** Hears of a new field. */
  onAdd?: (id: string) => void
}

/** Shows the custom fields of a place over any page, to add, change and order them. */
export const openCustomFieldManager = createDialog<ManagedPlace>(
  () => import('#client/tasks/CustomFieldManagerModal.tsx'),
)

export const spaceFields = ({ id, name, workspace_id }: RecordOf<'Space'>): ManagedPlace => ({
  name,
  workspaceId: workspace_id,
  spaceId: id,
})

export const folderFields = ({ id, name, workspace_id, space_id }: RecordOf<'Folder'>): ManagedPlace => ({
  name,
  workspaceId: workspace_id,
  spaceId: space_id,
  folderId: id,
})

export const listFields = ({ id, name, workspace_id, space_id }: RecordOf<'List'>): ManagedPlace => ({
  name,
  workspaceId: workspace_id,
  spaceId: space_id,
  listId: id,
})

export const personalFields = (workspaceId: string | null, personalOwnerEmail: string | undefined): ManagedPlace => ({
  name: textIn()('Personal List'),
  workspaceId,
  personalOwnerEmail,
})
