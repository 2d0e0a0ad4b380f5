import type { ServerFunctions } from '#common/core/functions.ts'
import type { SearchOf } from '#common/core/search.ts'
import type { Changing, Followed, Registry } from '#server/core/feature.ts'

const idsOf = (changes: Followed[]) => changes.flatMap(({ id, isRestored }) => (isRestored ? id : []))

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
      const search = { query: { [field]: places }, projection: 'task_count', limit: 1_000_000 } as SearchOf<'Task'>
      const tasks = await c.asSystem.list('Task', search)
      if (tasks.length)
        await follower(
          tasks.map(({ id }) => id),
          c,
        )
    })
}
