import type { ServerFunctions } from '#common/core/functions.ts'
import type { SearchOf } from '#common/core/search.ts'
import type { Changing, Followed, Registry } from '#server/core/feature.ts'

const idsOf = (changes: Followed[]) => changes.flatMap(({ id, isRestored }) => (isRestored ? id : []))

/** What lay in places that are back, by the first of the changes that say so: everybody who follows these is given the same ones. */
const tasksIn = new WeakMap<Followed, string[]>()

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
  for (const [kind, field] of [
    ['List', 'list_id'],
    ['Folder', 'folder_id'],
    ['Space', 'space_id'],
  ] as const)
    f.follow(kind, async (changes: Followed[], c) => {
      const places = idsOf(changes)
      if (!places.length) return
      let tasks = tasksIn.get(changes[0]!)
      if (!tasks) {
        const search = { query: { [field]: places }, projection: 'task_count', limit: 1_000_000 } as SearchOf<'Task'>
        tasks = (await c.asSystem.list('Task', search)).map(({ id }) => id)
        tasksIn.set(changes[0]!, tasks)
      }
      if (tasks.length) await follower(tasks, c)
    })
}
