import { inCalendar } from '#common/calendar/inCalendar.ts'
import type { Reading } from '#server/core/feature.ts'

/** In which calendar the people of a workspace read dates: what `formatDate` takes for it. */
export async function readCalendar(c: Pick<Reading, 'systemIn'>, workspace: string) {
  const [schedule] = await c.systemIn(workspace).list('WorkspaceSchedule', { limit: 1 })
  return inCalendar(schedule?.default_calendar)
}
