import type { RecordOf } from '#common/core/records.ts'
import { formatDate } from '#common/core/text/dates.ts'
import type { Language } from '#common/core/text/language.ts'
import { browserTimeZone } from '#common/core/text/timeZones.ts'

type Times = Partial<Pick<RecordOf<'Meeting'>, 'start_at' | 'end_at' | 'duration_minutes' | 'timezone'>>

/** "Thu, Dec 24 · 10:00 - 10:30", in the time zone of the meeting. */
export function formatMeetingTimeRange(meeting: Times, language: Language = 'en') {
  const start = meeting.start_at ? new Date(meeting.start_at) : new Date()
  const minutes = Math.max(0, meeting.duration_minutes ?? 30)
  const end = meeting.end_at ? new Date(meeting.end_at) : new Date(start.getTime() + minutes * 60_000)
  const timeZone = meeting.timezone || browserTimeZone()
  const clock = (time: Date) => formatDate(time, language, { hour: '2-digit', minute: '2-digit', timeZone })
  const day = formatDate(start, language, { weekday: 'short', month: 'short', day: 'numeric', timeZone })
  return end > start ? `${day} · ${clock(start)} - ${clock(end)}` : `${day} · ${clock(start)}`
}
