import { useAuth } from '#client/core/session/useAuth.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import type { RecordOf } from '#common/core/records.ts'
import { browserTimeZone } from '#common/core/text/timeZones.ts'
import { meetingRecurrenceLabel } from '#common/meetings/meetingRecurrenceLabel.ts'

/** How a meeting repeats, with the weekday of whoever reads it: see `useMeetingTime`. */
export function useMeetingRepetition(meeting: Partial<RecordOf<'Meeting'>>) {
  const { language } = useLanguage()
  return meetingRecurrenceLabel(meeting, language, useAuth().user?.timezone || browserTimeZone())
}
