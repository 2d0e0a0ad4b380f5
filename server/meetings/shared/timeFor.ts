import type { Language } from '#common/core/text/language.ts'
import { formatMeetingTimeRange } from '#common/meetings/formatMeetingTimeRange.ts'

type Times = Parameters<typeof formatMeetingTimeRange>[0]

/** When a meeting is for somebody, on their own clock. As long as nobody knows where they are, its time zone stands there. */
export function timeFor(meeting: Times, timezone: string | null, language: Language) {
  const time = formatMeetingTimeRange({ ...meeting, timezone: timezone || meeting.timezone }, language)
  return timezone ? time : `${time} · ${meeting.timezone}`
}
