import type { ServerFunctions } from '#common/core/functions.ts'
import type { SearchOf } from '#common/core/search.ts'
import type { Changing, Followed, Registry } from '#server/core/feature.ts'
import { readForAll } from '#server/core/records/readForAll.ts'

const idsOf = (changes: Followed[]) => changes.flatMap(({ id, isRestored }) => (isRestored ? id : []))

/** The tasks in places that are back. */
const readTasksBy = (field: 'list_id' | 'folder_id' | 'space_id') =>
  readForAll(async (changes: Followed[], c) => {
    const places = idsOf(changes)
    if (!places.length) return []
    const search = { query: { [field]: places }, projection: 'task_count', limit: 1_000_000 } as SearchOf<'Task'>
    return (await c.asSystem.list('Task', search)).map(({ id }) => id)
  })
const readers = [
  ['List', readTasksBy('list_id')],
  ['Folder', readTasksBy('folder_id')],
  ['Space', readTasksBy('space_id')],
] as const

/**
 * Hears which tasks are back from Deleted items, alone or with the place in which they lie: nothing that goes through the tasks of a
 * workspace has found them there.
 */
export function followReturns(
  f: Pick<Registry<ServerFunctions>, 'follow'>,
  follower: (tasks: string[], c: Changing) => unknown,
) {
  f.follow('Task', async (changes, c) => {
    const tasks = idsOf(changes)
    if (tasks.length) await follower(tasks, c)
  })
  for (const [kind, readTasks] of readers)
    f.follow(kind, async (changes: Followed[], c) => {
      const tasks = await readTasks(changes, c)
      if (tasks.length) await follower(tasks, c)
    })
}
