import type { Reading } from '#server/core/feature.ts'

const all = 10_000

/** The tasks of the other side that the caller has got without being named to it, by their ids. */
export async function findRoutedTasks(c: Reading) {
  const query = { assignee_email: c.caller.email }
  const routings = await c.asSystem.list('SharedTaskRouting', { query, limit: all })
  if (!routings.length) return []
  const ids = routings.map(({ shared_task_id }) => shared_task_id)
  const shared = await c.everywhere.list('SharedTask', { query: { id: ids, status: 'ASSIGNED' }, limit: all })
  return shared.map(({ task_id }) => task_id)
}
