import type { LeaveWish } from '#common/attendance/leave/functions.ts'
import type { LeaveStatus, LeaveTime } from '#common/attendance/leave/records.ts'
import { addDays, type Day } from '#common/core/days.ts'
import { clockIn, instantIn } from '#common/core/text/timeZones.ts'

type Wish = Pick<LeaveWish, 'leaveType' | 'startDate' | 'endDate' | 'timeZone'>

/** When a leave is that somebody asks for, or nothing if it ends before it begins. One day is a leave, and no time is none. */
export function leaveTimeOf({ leaveType, startDate, endDate, timeZone }: Wish): LeaveTime | undefined {
  const isDaily = leaveType === 'DAILY'
  const midnight = (day: Day) => instantIn(timeZone, day, '00:00')
  const [start, end] = isDaily
    ? [midnight(startDate), midnight(addDays(endDate, 1))]
    : [new Date(startDate), new Date(endDate)]
  if (!(end > start)) return
  return {
    leave_type: leaveType,
    start_date: start.toISOString(),
    end_date: end.toISOString(),
    daily_start_date: isDaily ? startDate : null,
    daily_end_date: isDaily ? endDate : null,
    time_zone: timeZone,
  }
}

/** Whether it begins on a day that is over, as the calendar says where it was asked for. */
export const isPastLeave = ({ start_date, time_zone }: Pick<LeaveTime, 'start_date' | 'time_zone'>, now: Date) =>
  clockIn(time_zone, new Date(start_date)).day < clockIn(time_zone, now).day

type Asked = LeaveTime & { status: LeaveStatus }

export const canCancelLeave = ({ status, end_date }: Asked, now: Date) =>
  (status === 'PENDING' || status === 'APPROVED') && Date.parse(end_date) > now.getTime()

/** Up to the day before. What was rejected can be asked for in another way. */
export const canAmendLeave = ({ status, start_date, time_zone }: Asked, now: Date) =>
  status !== 'CANCELLED' && clockIn(time_zone, new Date(start_date)).day > clockIn(time_zone, now).day
