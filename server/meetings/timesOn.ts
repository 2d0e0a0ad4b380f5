import type { Day } from '#common/core/days.ts'
import { instantIn } from '#common/core/text/timeZones.ts'
import { addMinutesIso } from '#common/meetings/addMinutesIso.ts'
import type { MeetingPlan } from '#common/meetings/functions.ts'

/** When a meeting begins and ends that is planned for this day. */
export function timesOn(
  start_date: Day,
  { timezone, start_time, duration_minutes }: Pick<MeetingPlan, 'timezone' | 'start_time' | 'duration_minutes'>,
) {
  const start = instantIn(timezone, start_date, start_time)
  return { start_date, start_at: start.toISOString(), end_at: addMinutesIso(start, duration_minutes) }
}
