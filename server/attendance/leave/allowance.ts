import type { LeaveFacts } from '#common/attendance/leave/functions.ts'
import { leaveBalance, leaveYearAt, leaveYearOf } from '#common/attendance/leave/leaveBalance.ts'
import { calendarOfWorkspace, normalizeWorkspaceSchedule } from '#common/calendar/workSchedule.ts'
import type { Day } from '#common/core/days.ts'
import { groupBy } from '#common/core/groupBy.ts'
import { clockIn, instantIn } from '#common/core/text/timeZones.ts'
import type { Reading } from '#server/core/feature.ts'

/** In which calendar and on which days a workspace counts its leave, and how many days of it everybody has in a year. */
export async function openAllowance(inside: Reading['asSystem'], days: number) {
  const [stored] = await inside.list('WorkspaceSchedule', { sort: '-updated_date', limit: 1 })
  const schedule = normalizeWorkspaceSchedule(stored, 'UTC')
  const { timezone } = schedule
  const calendar = calendarOfWorkspace(stored?.default_calendar, schedule)
  const allowanceOf = (year: ReturnType<typeof leaveYearOf>) => {
    const [from, to] = [year.start, year.end].map(day => instantIn(timezone, day, '00:00'))
    return { schedule, year, days, from: from!, to: to! }
  }
  return {
    of: (year: number) => allowanceOf(leaveYearOf(calendar, year)),
    at: (day: Day) => allowanceOf(leaveYearAt(calendar, day)),
    now: () => allowanceOf(leaveYearAt(calendar, clockIn(timezone, new Date()).day)),
  }
}

export type Allowance = ReturnType<Awaited<ReturnType<typeof openAllowance>>['now']>

/** What is left to each of these people in a year. */
export function toBalances(people: readonly string[], leave: readonly LeaveFacts[], allowance: Allowance) {
  const used = groupBy(leave, ({ user_email, status }) => (status === 'APPROVED' ? user_email : ''))
  return people.map(email => leaveBalance(email, used.get(email) ?? [], allowance))
}
