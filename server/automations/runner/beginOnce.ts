import type { AutomationEventType } from '#common/automations/catalogue/events.ts'
import { findOpenRuns, readRunsAbout, takeDate } from '#server/automations/queries.ts'
import { endRuns } from '#server/automations/shared/endRuns.ts'
import type { Changing } from '#server/core/feature.ts'

/** So many earlier runs about a record are looked at. There is more than one only where tasks were deleted before. */
const MOST_EARLIER = 20

/**
 * Whether what follows only once from an event of a record begins now. After a slip it does so anew (`isAnew`), if somebody has deleted all tasks
 * that came of it: what it still had to do then ends.
 */
export async function beginOnce(
  c: Changing,
  workspace: string,
  record: string,
  event: AutomationEventType,
  isAnew = false,
) {
  if (await takeDate(c.queries, event, record, 'once')) return true
  if (!isAnew) return false
  const earlier = await readRunsAbout(c.queries, record, { event, limit: MOST_EARLIER })
  const id = earlier.flatMap(({ doc }) =>
    doc.affected.flatMap(made => (made.type === 'task' && made.id ? made.id : [])),
  )
  if (!id.length || (await c.systemIn(workspace).list('Task', { query: { id }, limit: 1 })).length) return false
  if (!(await takeDate(c.queries, event, record, `once after ${earlier[0]!.id}`))) return false
  for (const run of await findOpenRuns(c.queries, record, event)) await endRuns(c, run)
  return true
}
