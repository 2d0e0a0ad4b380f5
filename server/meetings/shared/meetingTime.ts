import { z } from 'zod'
import { LONGEST_MEETING } from '#common/meetings/longestMeeting.ts'
import { dayTime, timeZone } from '#server/core/inputs.ts'

/** Further away, other time zones and reminders would lead to years that no calendar knows. */
export const nearBy = <Text extends z.ZodType<string>>(text: Text) =>
  text.refine(text => /^(19|2\d)/.test(text), 'The year must lie between 1900 and 2999.')

/** When a meeting takes place, as `scheduleMeeting` takes it. */
export const meetingTime = {
  start_date: nearBy(z.iso.date()),
  start_time: dayTime,
  timezone: timeZone,
  duration_minutes: z.int().min(1).max(LONGEST_MEETING),
}
