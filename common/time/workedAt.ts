import type { Day } from '#common/core/days.ts'
import { instantIn } from '#common/core/text/timeZones.ts'

interface Work {
  day: Day
  minutes: number
  isToday: boolean
  timeZone: string
}

/** When somebody has worked who only says on which day and how long: today until now, else from nine o'clock on. */
export function workedAt({ day, minutes, isToday, timeZone }: Work, now = Date.now()) {
  const length = minutes * 60_000
  const morning = instantIn(timeZone, day).getTime()
  // A long day began earlier, so that all of it lies in that day.
  const midnight = instantIn(timeZone, day, '00:00').getTime()
  const latest = midnight + 86_400_000 - length
  const start = isToday ? now - length : Math.max(midnight, Math.min(morning, latest))
  return { start_at: new Date(start).toISOString(), end_at: new Date(start + length).toISOString() }
}
