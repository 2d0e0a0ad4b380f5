import { isWorkday, type WorkSchedule } from '#common/calendar/workSchedule.ts'
import { addDays, type Day } from '#common/core/days.ts'

/** A schedule may hold nothing but holidays for a year. */
const FARTHEST = 20_000

/** The day so many working days after another one, or before it. Where nobody ever works, all days count. */
export function addWorkdays(schedule: Pick<WorkSchedule, 'work_days' | 'holidays'>, from: Day, days: number): Day {
  if (!schedule.work_days.length) return addDays(from, days)
  let day = from
  for (let left = Math.abs(days), tries = 0; left > 0 && tries < FARTHEST; tries++) {
    day = addDays(day, Math.sign(days))
    if (isWorkday(schedule, day)) left--
  }
  return day
}
