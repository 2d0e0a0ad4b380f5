import { useAuth } from '#client/core/session/useAuth.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import type { RecordOf } from '#common/core/records.ts'
import { browserTimeZone } from '#common/core/text/timeZones.ts'
import { formatMeetingTimeRange } from '#common/meetings/formatMeetingTimeRange.ts'

/** Says when a meeting is on the clock of whoever reads it, wherever it was planned. What has no time is left without. */
export function useMeetingTime() {
  const { language } = useLanguage()
  const timezone = useAuth().user?.timezone || browserTimeZone()
  return (meeting: Partial<RecordOf<'Meeting'>>) =>
    meeting.start_at ? formatMeetingTimeRange({ ...meeting, timezone }, language) : ''
}
