import type { LeaveBalance } from '#common/attendance/leave/functions.ts'
import type { LeaveTime } from '#common/attendance/leave/records.ts'
import { minutesOf } from '#common/calendar/booking/freeSlots.ts'
import { type CalendarSystem, persianNewYear, readDay } from '#common/calendar/calendarPeriods.ts'
import { isWorkday, type WorkSchedule } from '#common/calendar/workSchedule.ts'
import { addDays, type Day } from '#common/core/days.ts'
import { clockIn, instantIn } from '#common/core/text/timeZones.ts'

const DAY_MINUTES = 1440

export interface LeaveYear {
  year: number
  calendar: CalendarSystem
  /** Its first day, and that of the next one. */
  start: Day
  end: Day
}

const firstDay = (calendar: CalendarSystem, year: number): Day =>
  calendar === 'gregorian' ? `${year}-01-01` : persianNewYear(year)

export const leaveYearOf = (calendar: CalendarSystem, year: number): LeaveYear => ({
  year,
  calendar,
  start: firstDay(calendar, year),
  end: firstDay(calendar, year + 1),
})

export const leaveYearAt = (calendar: CalendarSystem, day: Day) =>
  leaveYearOf(calendar, readDay(day, calendar === 'jalali' ? 'persian' : 'gregory')[0])

/** How long a workspace works on one day. */
const workMinutes = ({ start_time, end_time }: WorkSchedule) => {
  const length = minutesOf(end_time) - minutesOf(start_time)
  return length > 0 ? length : length + DAY_MINUTES
}

/** How much of each day of work in a year goes by leave: all of it, or some hours, which are never more than the day has. */
function countByDay({ start, end }: LeaveYear, schedule: WorkSchedule, leave: readonly LeaveTime[]) {
  const most = workMinutes(schedule)
  const used = new Map<Day, number>()
  for (const { leave_type, start_date, end_date, daily_start_date, daily_end_date, time_zone } of leave) {
    const dayOf = (instant: number) => clockIn(time_zone, new Date(instant)).day
    const [from, to] = [Date.parse(start_date), Date.parse(end_date)]
    const last = daily_end_date ?? dayOf(to - 1)
    for (let day = daily_start_date ?? dayOf(from); day <= last; day = addDays(day, 1)) {
      if (day < start || day >= end || !isWorkday(schedule, day)) continue
      if (leave_type === 'DAILY') used.set(day, most)
      else {
        const [morning, night] = [day, addDays(day, 1)].map(each => instantIn(time_zone, each, '00:00').getTime())
        const minutes = (Math.min(to, night!) - Math.max(from, morning!)) / 60_000
        used.set(day, Math.min(most, (used.get(day) ?? 0) + minutes))
      }
    }
  }
  return used
}

/** What is left to somebody of the `days` that everybody has in a year, after their approved leave. */
export function leaveBalance(
  user_email: string,
  leave: readonly LeaveTime[],
  { year, schedule, days }: { year: LeaveYear; schedule: WorkSchedule; days: number },
): LeaveBalance {
  const workday = workMinutes(schedule)
  const used = Math.round([...countByDay(year, schedule, leave).values()].reduce((sum, each) => sum + each, 0))
  // Whoever reads it takes 1,440 minutes for a whole day, however long people work.
  const inDays = (minutes: number) => Math.trunc(minutes / workday) * DAY_MINUTES + (minutes % workday)
  return {
    user_email,
    used_minutes: inDays(used),
    remaining_minutes: inDays(days * workday - used),
    allowance_minutes: days * DAY_MINUTES,
    year: year.year,
    calendar: year.calendar,
  }
}
