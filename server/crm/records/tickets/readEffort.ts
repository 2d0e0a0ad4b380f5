import type { InputOf } from '#common/core/functions.ts'
import type { getServiceEffort, ServiceEffort } from '#common/crm/records/tickets/functions.ts'
import type { Reading } from '#server/core/feature.ts'
import { toRecords } from '#server/core/records/lean.ts'
import { listLinks } from '#server/crm/links/shared/linkToRecord.ts'

/** More is in the timesheet. */
const MOST_SHOWN = 50

export async function readEffort(
  { record_id, from, to }: InputOf<typeof getServiceEffort>,
  c: Reading,
): Promise<ServiceEffort> {
  const linked = (await listLinks(record_id, c, 'Task')).map(({ source_id }) => source_id)
  const tasks = linked.length
    ? toRecords(await c.lean('Task', ['id', 'title'], { query: { id: linked }, limit: linked.length }))
    : []
  const titles = new Map(tasks.map(({ id, title }) => [id, title]))
  const task_ids = [...titles.keys()]
  if (!task_ids.length) return { seconds: 0, billableSeconds: 0, entries: [], hasMore: false, task_ids }

  const own = {
    query: { task_id: task_ids, user_email: c.caller.email },
    where: [{ field: 'start_at' as const, texts: [from, to], isRange: true }],
  }
  const [sums, entries] = await Promise.all([
    c.asSystem.group('TimeEntry', { ...own, by: ['is_billable'], sum: ['duration_seconds'] }),
    c.asSystem.list('TimeEntry', { ...own, sort: '-start_at', limit: MOST_SHOWN + 1 }),
  ])
  const add = (some: typeof sums) => some.reduce((all, { sum }) => all + Number(sum.duration_seconds), 0)
  return {
    seconds: add(sums),
    billableSeconds: add(sums.filter(({ by: [isBillable] }) => isBillable === 'true')),
    entries: entries.slice(0, MOST_SHOWN).map(({ id, task_id, start_at, duration_seconds, is_billable }) => ({
      id,
      task_id,
      task_title: titles.get(task_id) ?? '',
      start_at,
      seconds: duration_seconds,
      is_billable,
    })),
    hasMore: entries.length > MOST_SHOWN,
    task_ids,
  }
}
