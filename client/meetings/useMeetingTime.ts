import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useTimeZone } from '#client/core/text/useTimeZone.ts'
import type { RecordOf } from '#common/core/records.ts'
import { formatMeetingTimeRange } from '#common/meetings/formatMeetingTimeRange.ts'

/** Says when a meeting is on the clock of whoever reads it, wherever it was planned. A link has no time. */
export function useMeetingTime() {
  const { language } = useLanguage()
  const timezone = useTimeZone()
  return (meeting: Partial<RecordOf<'Meeting'>>) => {
    if (meeting.start_at) return formatMeetingTimeRange({ ...meeting, timezone }, language)
    // Those that began at once all have the same name.
    const start_at = meeting.create_mode === 'INSTANT' && meeting.created_date
    return start_at ? formatMeetingTimeRange({ start_at, duration_minutes: 0, timezone }, language) : ''
  }
}
