import { instantIn } from '#common/core/text/timeZones.ts'
import { readDate } from '#common/meetings/normalizeMeetingRecurrence.ts'

/** The instant that a form means, also one that is half filled in: nine o'clock without a time, now without a day. */
export function zonedToUtc(date: string, time: string, timeZone: string) {
  const day = readDate(date)
  return day ? instantIn(timeZone || 'UTC', day, (time || '09:00').padStart(5, '0')) : new Date()
}
