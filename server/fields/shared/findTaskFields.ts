import type { RecordOf } from '#common/core/records.ts'
import { type CustomFieldContext, inheritedListIds, resolveVisibleCustomFields } from '#common/fields/customFields.ts'
import type { Reading } from '#server/core/feature.ts'

type Inside = Pick<ReturnType<Reading['systemIn']>, 'list'>
type Task = RecordOf<'Task'>

/** The fields of a task that rules name, by their keys or ids. */
export async function findTaskFields(inside: Inside, task: Task, names: readonly string[]) {
  if (!names.length) return []
  const found = await Promise.all(
    (['key', 'id'] as const).map(by => inside.list('CustomField', { query: { [by]: names }, limit: 2000 })),
  )
  const fields = found.flat()
  return fields.length ? resolveVisibleCustomFields(fields, await contextOfTask(inside, task)) : []
}

/** Where a task lies, as far as that says which fields it has. */
export async function contextOfTask(inside: Inside, task: Partial<Task>): Promise<CustomFieldContext> {
  const { workspace_id, space_id, folder_id, list_id, personal_list_owner_email } = task
  const [[space], [folder]] = await Promise.all([
    space_id ? inside.list('Space', { query: { id: space_id } }) : [],
    folder_id ? inside.list('Folder', { query: { id: folder_id } }) : [],
  ])
  return {
    workspaceId: workspace_id ?? null,
    spaceId: space_id,
    listId: list_id,
    inheritedListIds: inheritedListIds(space, folder),
    personalOwnerEmail: personal_list_owner_email,
    taskId: task.id,
    ancestorTaskIds: await findAncestors(inside, task.parent_task_id),
  }
}

async function findAncestors(inside: Inside, parent: string | null | undefined) {
  const ids: string[] = []
  for (let id = parent; id && !ids.includes(id) && ids.length < 50;) {
    ids.push(id)
    const [task] = await inside.list('Task', { query: { id } })
    id = task?.parent_task_id
  }
  return ids
}
