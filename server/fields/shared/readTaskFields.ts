import { type CustomFieldContext, inheritedListIds, resolveVisibleCustomFields } from '#common/fields/customFields.ts'
import type { Reading } from '#server/core/feature.ts'

/** The fields of a task, also for those who reach the task and not the list around it. */
export async function readTaskFields({ task_id }: { task_id: string }, c: Reading) {
  const task = await c.asSystem.get('Task', task_id)
  const { workspace_id, space_id, folder_id, list_id, personal_list_owner_email } = task
  const [space, folder, fields] = await Promise.all([
    space_id ? c.asSystem.get('Space', space_id) : null,
    folder_id ? c.asSystem.get('Folder', folder_id) : null,
    c.asSystem.list('CustomField', { sort: 'order', limit: 2000 }),
  ])
  const context: CustomFieldContext = {
    workspaceId: workspace_id,
    spaceId: space_id,
    listId: list_id,
    inheritedListIds: inheritedListIds(space, folder),
    // Personal fields are their owner's alone.
    personalOwnerEmail: personal_list_owner_email === c.caller.email ? c.caller.email : null,
    taskId: task_id,
    ancestorTaskIds: await findAncestors(task.parent_task_id, c),
  }
  return resolveVisibleCustomFields(fields, context)
}

async function findAncestors(parent: string | null | undefined, c: Reading) {
  const ids: string[] = []
  for (let id = parent; id && !ids.includes(id) && ids.length < 50;) {
    ids.push(id)
    id = (await c.asSystem.get('Task', id)).parent_task_id
  }
  return ids
}
