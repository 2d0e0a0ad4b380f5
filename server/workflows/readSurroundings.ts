import { inheritedListIds } from '#common/fields/customFields.ts'
import { narrowStatusesToLists } from '#common/tasks/statusWorkflow.ts'
import type { Surroundings } from '#common/workflows/functions.ts'
import type { Reading } from '#server/core/feature.ts'
import { findListsBehindTasks } from '#server/workflows/queries.ts'

const all = { limit: 10_000 }

/** What holds for the lists and tasks that the caller reaches, and stands in places that they do not reach. */
export async function readSurroundings(_: object, { caller, queries, asSystem, ...c }: Reading): Promise<Surroundings> {
  if (caller.isOwner) return { spaces: [], folders: [], fields: [], priorities: [] }
  const isHidden = (id: string) => !caller.reach.has(id)
  const behindTasks = await findListsBehindTasks(queries, caller)
  const lists = [
    ...(await c.list('List', all)),
    ...(behindTasks.length ? await asSystem.list('List', { query: { id: behindTasks }, ...all }) : []),
  ]
  const around = [...new Set(lists.flatMap(({ space_id, folder_id }) => [space_id, folder_id ?? []].flat()))]
  const [spaces, folders] = await Promise.all([
    asSystem.list('Space', { query: { id: around }, ...all }),
    asSystem.list('Folder', { query: { id: around }, ...all }),
  ])
  const places = [caller.workspace, ...around, ...behindTasks, ...inheritedListIds(...spaces, ...folders)]
  const hidden = [...new Set(places)].filter(isHidden)
  const [fields, priorities] = await Promise.all([
    asSystem.list('CustomField', { query: { location_id: hidden }, sort: 'order', ...all }),
    asSystem.list('PriorityWorkflow', { query: { scope_id: hidden }, ...all }),
  ])
  const listIds = lists.map(({ id }) => id)
  return {
    spaces: spaces.flatMap(({ id, statuses = [], tags, custom_field_inherit_from_list_id }) =>
      isHidden(id)
        ? { id, statuses: narrowStatusesToLists(statuses, listIds), tags, custom_field_inherit_from_list_id }
        : [],
    ),
    folders: folders.flatMap(({ id, custom_field_inherit_from_list_id }) =>
      isHidden(id) ? { id, custom_field_inherit_from_list_id } : [],
    ),
    fields,
    priorities,
  }
}
