import { groupBy } from '#common/core/groupBy.ts'
import type { SearchOf } from '#common/core/search.ts'
import type { Reading } from '#server/core/feature.ts'
import { dayIn } from '#server/planning/dayIn.ts'

/** With a task's status, its list too can say that it is done. */
export const completing = ['status', 'list_id']

/**
 * How many tasks were done on each day since an instant, and opened again later. A task itself only knows when it was done last.
 */
export async function countReopened(
  c: Pick<Reading, 'group' | 'list'>,
  search: Pick<SearchOf<'Task'>, 'query' | 'where'>,
  { since, timeZone }: { since: string; timeZone: string },
): Promise<{ by: [string]; count: number }[]> {
  const where = [{ field: 'created_date' as const, texts: [since, ''], isRange: true }]
  const change = (was_completed: boolean) => ({ field: completing, was_completed, is_completed: !was_completed })
  const of = { field: 'task_id' as const, kind: 'Task' as const, ...search }
  const reopened = await c.group('ActivityLog', { query: change(true), where, of, by: ['task_id'] })
  if (!reopened.length) return []
  const ids = reopened.map(({ by: [id] }) => id)
  const [done, tasks] = await Promise.all([
    c.group('ActivityLog', {
      query: { ...change(false), task_id: ids },
      where,
      by: ['task_id', { day: 'created_date', timeZone }],
    }),
    c.list('Task', { query: { id: ids, is_completed: true }, projection: 'task_sprint', limit: ids.length }),
  ])
  const dayOf = dayIn(timeZone)
  const lastDay = new Map(tasks.map(({ id, completed_at }) => [id, completed_at && dayOf(completed_at)]))
  const earlier = done.filter(({ by: [id, day] }) => lastDay.get(id) !== day)
  return [...groupBy(earlier, ({ by: [, day] }) => day)].map(([day, alike]) => ({ by: [day], count: alike.length }))
}
