import { addDays } from '#common/core/days.ts'
import { clockIn, instantIn } from '#common/core/text/timeZones.ts'

/** The same time of day, so many days later. */
export function moveTime(instant: string, days: number, timeZone: string | null | undefined) {
  const { day, time } = clockIn(timeZone || 'UTC', new Date(instant))
  return instantIn(timeZone || 'UTC', addDays(day, days), time).toISOString()
}
