import type { InputOf } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import { browserTimeZone, clockIn } from '#common/core/text/timeZones.ts'
import type { moveMeeting as move } from '#common/meetings/functions.ts'
import type { Changing } from '#server/core/feature.ts'
import { updateMeeting } from '#server/meetings/planMeeting.ts'
import { listInvited, takeOwn } from '#server/meetings/shared/series.ts'

/** Puts a meeting of the caller elsewhere, also under another title, and leaves all else as it is. */
export async function moveMeeting(
  { meeting_id, start_at, duration_minutes, title }: InputOf<typeof move> & { title?: string },
  c: Changing,
): Promise<{ meeting: RecordOf<'Meeting'> }> {
  const before = await takeOwn(c, meeting_id)
  const { agenda = '', external_url = '', settings = {}, reminder_offsets_minutes = [] } = before
  const invited = await listInvited(c.systemIn(''), before)
  const timezone = before.timezone || browserTimeZone()
  const clock = clockIn(timezone, new Date(start_at))
  const { inApp = true, email = true, sms = true } = before.reminder_channels ?? {}
  const { meeting } = await updateMeeting(
    {
      meeting_id,
      title: title || before.title,
      agenda,
      external_url,
      settings,
      timezone,
      start_date: clock.day,
      start_time: clock.time,
      duration_minutes,
      reminder_offsets_minutes,
      reminder_channels: { inApp, email, sms },
      invitees: invited.flatMap(({ role, user_email }) => (role === 'GUEST' ? user_email : [])),
    },
    c,
  )
  return { meeting }
}
