import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useTimeZone } from '#client/core/text/useTimeZone.ts'
import type { RecordOf } from '#common/core/records.ts'
import { meetingRecurrenceLabel } from '#common/meetings/meetingRecurrenceLabel.ts'

/** How a meeting repeats, with the weekday of whoever reads it: see `useMeetingTime`. */
export function useMeetingRepetition(meeting: Partial<RecordOf<'Meeting'>>) {
  const { language } = useLanguage()
  return meetingRecurrenceLabel(meeting, language, useTimeZone())
}
