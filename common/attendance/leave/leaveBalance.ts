import type { LeaveBalance } from '#common/attendance/leave/functions.ts'
import type { LeaveTime } from '#common/attendance/leave/records.ts'
import { type CalendarSystem, readDay } from '#common/calendar/calendarPeriods.ts'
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

/** The Persian year begins between the 19th and the 22nd of March. */
function firstDay(calendar: CalendarSystem, year: number): Day {
  if (calendar === 'gregorian') return `${year}-01-01`
  let day = `${year + 621}-03-19`
  while (readDay(day, 'persian')[0] < year) day = addDays(day, 1)
  return day
}

export const leaveYearOf = (calendar: CalendarSystem, year: number): LeaveYear => ({
  year,
  calendar,
  start: firstDay(calendar, year),
  end: firstDay(calendar, year + 1),
})

export const leaveYearAt = (calendar: CalendarSystem, day: Day) =>
  leaveYearOf(calendar, readDay(day, calendar === 'jalali' ? 'persian' : 'gregory')[0])

/** How much of its allowance a leave uses up in a year: a whole day for each day of work, or the hours on such days. */
function minutesIn({ start, end }: LeaveYear, schedule: WorkSchedule, leave: LeaveTime) {
  const { leave_type, start_date, end_date, daily_start_date, daily_end_date, time_zone } = leave
  const dayOf = (instant: number) => clockIn(time_zone, new Date(instant)).day
  const [from, to] = [Date.parse(start_date), Date.parse(end_date)]
  const last = daily_end_date ?? dayOf(to - 1)
  let minutes = 0
  for (let day = daily_start_date ?? dayOf(from); day <= last; day = addDays(day, 1)) {
    if (day < start || day >= end || !isWorkday(schedule, day)) continue
    if (leave_type === 'DAILY') minutes += DAY_MINUTES
    else {
      const [morning, night] = [day, addDays(day, 1)].map(each => instantIn(time_zone, each, '00:00').getTime())
      minutes += (Math.min(to, night!) - Math.max(from, morning!)) / 60_000
    }
  }
  return Math.round(minutes)
}

/** What is left to somebody of the `days` that everybody has in a year, after their approved leave. */
export function leaveBalance(
  user_email: string,
  leave: readonly LeaveTime[],
  { year, schedule, days }: { year: LeaveYear; schedule: WorkSchedule; days: number },
): LeaveBalance {
  const allowance_minutes = days * DAY_MINUTES
  const used_minutes = leave.reduce((sum, each) => sum + minutesIn(year, schedule, each), 0)
  return {
    user_email,
    used_minutes,
    remaining_minutes: allowance_minutes - used_minutes,
    allowance_minutes,
    year: year.year,
    calendar: year.calendar,
  }
}
