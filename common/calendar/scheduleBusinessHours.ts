import { normalizeWorkspaceSchedule } from '#common/calendar/workSchedule.ts'
import { type WorkIntervals, workPeriods } from '#common/calendar/workTime.ts'
import { addDays, type Day } from '#common/core/days.ts'
import type { RecordOf } from '#common/core/records.ts'
import { isTimeZone } from '#common/core/text/intlFormatterPool.ts'
import { browserTimeZone, clockIn, instantIn } from '#common/core/text/timeZones.ts'

/** Working time within one day of a calendar. */
interface BusinessHoursPiece {
  /** The one day, with 0 for Sunday. */
  daysOfWeek: [number]
  startTime: string
  /** "24:00" for the end of the day. */
  endTime: string
}

/**
 * When a workspace works in the week of a day, or one person in it, as somebody in another time zone sees it, and between which
 * hours a calendar has to show that week. Weeks begin on `weekStartsOn`, with 0 for Sunday.
 */
export function scheduleBusinessHours(
  schedule: Partial<RecordOf<'WorkspaceSchedule'>> | null | undefined,
  weekDate: Day,
  weekStartsOn: number,
  timeZone = browserTimeZone(),
  person?: Partial<WorkIntervals>,
): { businessHours: BusinessHoursPiece[] | false; start: string; end: string } {
  const working = normalizeWorkspaceSchedule(schedule, timeZone)
  if (!schedule || !isTimeZone(working.timezone)) return { businessHours: false, start: '08:00', end: '19:00' }

  const midnight = (day: Day) => instantIn(timeZone, day, '00:00').getTime()
  const firstDay = addDays(weekDate, -((new Date(weekDate).getUTCDay() - weekStartsOn + 7) % 7))
  const lastMidnight = midnight(addDays(firstDay, 7))
  const pieces: BusinessHoursPiece[] = []
  for (const { start, end } of workPeriods(working, new Date(midnight(firstDay)), person)) {
    if (start >= lastMidnight) break
    for (let from = start; from < Math.min(end, lastMidnight);) {
      const { day, time } = clockIn(timeZone, new Date(from))
      const nextMidnight = midnight(addDays(day, 1))
      const endTime = end < nextMidnight ? clockIn(timeZone, new Date(end)).time : '24:00'
      pieces.push({ daysOfWeek: [new Date(day).getUTCDay()], startTime: time, endTime })
      from = nextMidnight
    }
  }
  if (!pieces.length) return { businessHours: false, start: '00:00', end: '24:00' }
  return {
    businessHours: pieces,
    start: pieces.map(({ startTime }) => startTime).sort()[0]!,
    end: pieces
      .map(({ endTime }) => endTime)
      .sort()
      .at(-1)!,
  }
}
