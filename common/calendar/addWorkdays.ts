import { type WorkSchedule, weekdayOf } from '#common/calendar/workSchedule.ts'
import { addDays, type Day } from '#common/core/days.ts'

/** The day so many working days after another one, or before it. Where nobody ever works, all days count. */
export function addWorkdays(
  { work_days, holidays }: Pick<WorkSchedule, 'work_days' | 'holidays'>,
  from: Day,
  days: number,
): Day {
  if (!work_days.length) return addDays(from, days)
  const free = [...new Set(holidays)].filter(holiday => work_days.includes(weekdayOf(holiday)))
  const direction = Math.sign(days)
  let day = from
  for (let left = Math.abs(days); left > 0;) {
    // Whole weeks at once, as this may lie years away. The last one is gone through day by day.
    const weeks = Math.floor((left - 1) / work_days.length)
    const next = addDays(day, direction * (weeks * 7 || 1))
    const [after, until] = direction > 0 ? [day, next] : [addDays(next, -1), addDays(day, -1)]
    const worked = weeks ? weeks * work_days.length : Number(work_days.includes(weekdayOf(next)))
    left -= worked - free.filter(holiday => holiday > after && holiday <= until).length
    day = next
  }
  return day
}
