import { WORK_DAY_KEYS, type WorkSchedule } from '#common/calendar/workSchedule.ts'
import { addDays, type Day } from '#common/core/days.ts'
import { clockIn, instantIn } from '#common/core/text/timeZones.ts'

// Time that counts only while a workspace works: for what it has promised to do within so many hours.

/** A schedule without a single day of work in so long has none at all. */
const mostDays = 800

const isWorkDay = ({ work_days, holidays }: WorkSchedule, day: Day) =>
  work_days.includes(WORK_DAY_KEYS[(new Date(day).getUTCDay() + 6) % 7]!) && !holidays.includes(day)

/** When the workspace works from an instant on. A shift over midnight belongs to the day on which it begins. */
export function* workPeriods(schedule: WorkSchedule, from: Date) {
  const { timezone, start_time, end_time } = schedule
  let day = addDays(clockIn(timezone, from).day, -1)
  for (let days = 0; days < mostDays; days++, day = addDays(day, 1)) {
    if (!isWorkDay(schedule, day)) continue
    const [lastDay, lastTime] =
      end_time === '24:00' ? [addDays(day, 1), '00:00'] : [end_time > start_time ? day : addDays(day, 1), end_time]
    const start = Math.max(instantIn(timezone, day, start_time).getTime(), from.getTime())
    const end = instantIn(timezone, lastDay, lastTime).getTime()
    if (end > start) yield { start, end }
  }
}

export function isWorkTime(schedule: WorkSchedule, at: Date) {
  const [period] = workPeriods(schedule, at)
  return period?.start === at.getTime()
}

/** When so much working time will have passed since an instant, or nothing if the workspace never works. */
export function afterWorkTime(schedule: WorkSchedule, from: Date, ms: number) {
  let left = ms
  for (const { start, end } of workPeriods(schedule, from)) {
    if (left <= end - start) return new Date(start + left)
    left -= end - start
  }
}

/** How much working time lies between two instants, in ms. */
export function workTimeBetween(schedule: WorkSchedule, from: Date, to: Date) {
  let sum = 0
  for (const { start, end } of workPeriods(schedule, from)) {
    if (start >= to.getTime()) break
    sum += Math.min(end, to.getTime()) - start
  }
  return sum
}
