import type { Reading } from '#server/core/feature.ts'

const WEEK_MS = 7 * 86_400_000
/** Among them are enough that are somebody's own. */
const MOST = 100

/** The tasks, perhaps of one list, of which people have changed or said the most in the last days. */
export async function readBusiestTasks({ project }: { project?: string }, c: Reading) {
  const since = new Date(Date.now() - WEEK_MS).toISOString()
  const search = {
    where: [{ field: 'created_date' as const, texts: [since, ''], isRange: true }],
    by: ['task_id' as const],
    of: project ? { field: 'task_id' as const, kind: 'Task' as const, query: { list_id: project } } : undefined,
    limit: MOST,
  }
  const [changes, comments] = await Promise.all([c.group('ActivityLog', search), c.group('Comment', search)])
  const counts = new Map<string, number>()
  for (const {
    by: [task = ''],
    count,
  } of [...changes, ...comments])
    counts.set(task, (counts.get(task) ?? 0) + count)
  return [...counts]
    .map(([task_id, count]) => ({ task_id, count }))
    .toSorted((one, other) => other.count - one.count)
    .slice(0, MOST)
}
