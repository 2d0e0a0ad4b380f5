import type { LeaveOutlook } from '#common/attendance/leave/functions.ts'
import { leaveBalance } from '#common/attendance/leave/leaveBalance.ts'
import { clockIn } from '#common/core/text/timeZones.ts'
import { openAllowance, toBalances } from '#server/attendance/leave/allowance.ts'
import type { FindPosts } from '#server/attendance/leave/posts.ts'
import type { Leave } from '#server/attendance/leave/showLeave.ts'
import { stepsOf } from '#server/attendance/leave/steps.ts'
import { listLeaveFacts } from '#server/attendance/queries.ts'
import { findShifts } from '#server/attendance/shared/findShifts.ts'
import { findPeople } from '#server/core/accounts/accounts.ts'
import type { Reading } from '#server/core/feature.ts'

/** From the first of these instants until the last one. */
const around = (spans: readonly { from: Date; to: Date }[]) => ({
  from: new Date(Math.min(...spans.map(({ from }) => from.getTime()))),
  to: new Date(Math.max(...spans.map(({ to }) => to.getTime()))),
})

/** For each of these requests about which the caller can decide, what they want to know before: by its id. */
export async function readOutlooks(
  c: Pick<Reading, 'caller' | 'queries' | 'systemIn'>,
  findPosts: FindPosts,
  requests: readonly Leave[],
  days: number,
) {
  const allowances = new Map<string, ReturnType<typeof openAllowance>>()
  async function prepare(leave: Leave) {
    const { user_email, status, start_date, end_date, time_zone } = leave
    const { email } = c.caller
    const [step] = status === 'PENDING' && user_email !== email ? await stepsOf(findPosts, leave, email) : []
    if (!step) return
    const workspace = step.workspace_id
    const opened = allowances.get(workspace) ?? openAllowance(c.systemIn(workspace), days)
    allowances.set(workspace, opened)
    const [allowance, posts, shifts] = await Promise.all([
      opened,
      findPosts(workspace),
      findShifts(c.systemIn(workspace), { person: user_email, from: start_date, to: end_date }),
    ])
    const [from, to] = [new Date(start_date), new Date(end_date)]
    const [first, last] = [from, new Date(to.getTime() - 1)].map(at => allowance.at(clockIn(time_zone, at).day))
    return {
      leave,
      from,
      to,
      shifts: shifts.length,
      years: first!.year.year === last!.year.year ? [first!] : [first!, last!],
      account: posts.accountOf(user_email),
      colleagues: new Set(posts.peopleOf(step.team_id).filter(colleague => colleague !== user_email)),
      accountOf: posts.accountOf,
    }
  }
  const asked = (await Promise.all(requests.map(prepare))).filter(each => !!each)
  if (!asked.length) return new Map<string, LeaveOutlook>()

  const colleagues = asked.flatMap(({ colleagues, accountOf }) => [...colleagues].map(accountOf))
  const [own, absences] = await Promise.all([
    listLeaveFacts(
      c.queries,
      [...new Set(asked.map(({ account }) => account))],
      around(asked.flatMap(({ years }) => years)),
    ),
    listLeaveFacts(c.queries, [...new Set(colleagues)], { ...around(asked), isApproved: true }),
  ])
  const people = await findPeople(c.queries, [...new Set(absences.map(({ user_email }) => user_email))])
  return new Map(
    asked.map(({ leave, years, colleagues, shifts }): [string, LeaveOutlook] => {
      const { id, user_email, start_date, end_date } = leave
      const isAway = (email: string) =>
        absences.some(each => each.user_email === email && each.end_date > start_date && each.start_date < end_date)
      return [
        id,
        {
          balances: years.map(year => ({
            ...toBalances([user_email], own, year)[0]!,
            asked_minutes: leaveBalance(user_email, [leave], year).used_minutes,
          })),
          away: people.flatMap(({ email, full_name }) =>
            colleagues.has(email) && isAway(email) ? full_name || email : [],
          ),
          shifts,
        },
      ]
    }),
  )
}
