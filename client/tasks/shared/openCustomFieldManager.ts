import { textIn } from '#client/tasks/fields/copy.ts'
import { createDialog } from '#client/ui/kit/createDialog.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { CustomFieldContext } from '#common/fields/customFields.ts'
import type { CustomFieldRecord } from '#common/fields/records.ts'

/** Fields that another feature stores itself, such as those of a library. The manager then reads and writes nothing of its own. */
export interface CustomFieldDataAdapter {
  /** Also those that were taken away. */
  load: () => Promise<readonly AdaptedField[]>
  /** Without an id it is a new one. */
  save: (
    id: string | null,
    field: Pick<AdaptedField, 'name' | 'field_type' | 'options' | 'is_required'>,
  ) => Promise<unknown>
  remove: (id: string) => Promise<unknown>
  restore: (id: string) => Promise<unknown>
  /** In this order. */
  reorder: (ids: string[]) => Promise<unknown>
  canManage: boolean
  /** So many there can be, with those that were taken away. */
  limit: number
  types: readonly string[]
  /** Where they show. */
  scopeLabel: string
  description: string
}
export type AdaptedField = Pick<CustomFieldRecord, 'name' | 'field_type' | 'options' | 'is_required'> & {
  id: string
  /** It was taken away, and can come back with all that was said in it. */
  archived?: boolean
}

export interface ManagedPlace extends CustomFieldContext {
  /** As people call it. */
  name: string
  dataAdapter?: CustomFieldDataAdapter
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

export const taskFields = (task: RecordOf<'Task'>): ManagedPlace => ({
  name: task.title,
  workspaceId: task.workspace_id,
  spaceId: task.space_id,
  listId: task.list_id,
  personalOwnerEmail: task.personal_list ? task.personal_list_owner_email : null,
  taskId: task.id,
  ancestorTaskIds: task.parent_task_id ? [task.parent_task_id] : [],
})

export const personalFields = (workspaceId: string | null, personalOwnerEmail: string | undefined): ManagedPlace => ({
  name: textIn()('Personal List'),
  workspaceId,
  personalOwnerEmail,
})
