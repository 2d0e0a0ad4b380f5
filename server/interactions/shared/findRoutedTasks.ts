import type { Reading } from '#server/core/feature.ts'

const all = 10_000

/** What the caller sees of the tasks of the other side that somebody has got without being named to it. */
export async function findRouted(c: Reading, assignee_email: string) {
  const routings = await c.asSystem.list('SharedTaskRouting', { query: { assignee_email }, limit: all })
  if (!routings.length) return []
  const ids = routings.map(({ shared_task_id }) => shared_task_id)
  return c.everywhere.list('SharedTask', { query: { id: ids, status: 'ASSIGNED' }, limit: all })
}

/** Those that the caller has got, by their ids. */
export const findRoutedTasks = async (c: Reading) => (await findRouted(c, c.caller.email)).map(({ task_id }) => task_id)
