import type { InputOf } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import { browserTimeZone, clockIn } from '#common/core/text/timeZones.ts'
import type { moveMeeting as move } from '#common/meetings/functions.ts'
import type { Changing } from '#server/core/feature.ts'
import { updateMeeting } from '#server/meetings/planMeeting.ts'

/** Puts a meeting of the caller elsewhere, also under another title, and leaves all else as it is. */
export async function moveMeeting(
  { meeting_id, start_at, duration_minutes, title }: InputOf<typeof move> & { title?: string },
  c: Changing,
): Promise<{ meeting: RecordOf<'Meeting'> }> {
  const timezone = (await c.get('Meeting', meeting_id)).timezone || browserTimeZone()
  const { day: start_date, time: start_time } = clockIn(timezone, new Date(start_at))
  const time = { timezone, start_date, start_time, duration_minutes }
  const { meeting } = await updateMeeting({ meeting_id, ...time, ...(title && { title }) }, c)
  return { meeting }
}
