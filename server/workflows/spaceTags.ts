import {
  removeTagName,
  renameTagName,
  type TaskTag,
  tagNameKey,
  uniqueTagNames,
  upsertTagRecord,
} from '#common/tasks/taskTags.ts'
import { wrongInput } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'
import { changeTask } from '#server/tasks/shared/changeTask.ts'

export async function saveSpaceTag({ space_id, tag }: { space_id: string; tag: TaskTag }, c: Changing) {
  let before: TaskTag | undefined
  await c.asSystem.update('Space', space_id, ({ tags = [] }) => {
    before = tags.find(({ id }) => id === tag.id)
    if (tags.some(({ id, name }) => id !== tag.id && tagNameKey(name) === tagNameKey(tag.name)))
      throw wrongInput('A tag with this name already exists.')
    return { tags: upsertTagRecord(tags, tag) }
  })
  const { name = tag.name } = before ?? {}
  if (name !== tag.name) await changeNames(c, space_id, name, names => renameTagName(names, name, tag.name))
  return c.get('Space', space_id)
}

export async function deleteSpaceTag({ space_id, tag_id }: { space_id: string; tag_id: string }, c: Changing) {
  let name: string | undefined
  await c.asSystem.update('Space', space_id, ({ tags = [] }) => {
    name = tags.find(({ id }) => id === tag_id)?.name
    return { tags: tags.filter(({ id }) => id !== tag_id) }
  })
  if (name) await changeNames(c, space_id, name, names => removeTagName(names, name!))
  return c.get('Space', space_id)
}

/** Tasks hold the names of their tags. */
async function changeNames(c: Changing, space_id: string, name: string, change: (names: string[]) => string[]) {
  const tasks = await c.asSystem.list('Task', {
    query: { space_id, tags: name },
    projection: 'task_list',
    limit: 10_000,
  })
  for (const { id } of tasks) await changeTask(c, id, ({ tags }) => ({ tags: change(uniqueTagNames(tags)) }))
}
