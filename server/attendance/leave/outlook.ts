import type { LeaveOutlook } from '#common/attendance/leave/functions.ts'
import { leaveBalance } from '#common/attendance/leave/leaveBalance.ts'
import { clockIn } from '#common/core/text/timeZones.ts'
import { openAllowance, toBalances } from '#server/attendance/leave/allowance.ts'
import type { FindPosts } from '#server/attendance/leave/posts.ts'
import type { Leave } from '#server/attendance/leave/showLeave.ts'
import { stepsOf } from '#server/attendance/leave/steps.ts'
import { listLeaveFacts } from '#server/attendance/queries.ts'
import { findPeople } from '#server/core/accounts/accounts.ts'
import type { Reading } from '#server/core/feature.ts'

/** For each of these requests about which the caller can decide, what they want to know before: by its id. */
export async function readOutlooks(
  c: Pick<Reading, 'caller' | 'queries' | 'systemIn'>,
  findPosts: FindPosts,
  requests: readonly Leave[],
  days: number,
) {
  const allowances = new Map<string, ReturnType<typeof openAllowance>>()
  async function readOutlook(leave: Leave): Promise<[string, LeaveOutlook] | undefined> {
    const { id, user_email, status, start_date, end_date, time_zone } = leave
    const [step] =
      status === 'PENDING' && user_email !== c.caller.email ? await stepsOf(findPosts, leave, c.caller.email) : []
    if (!step) return
    const workspace = step.workspace_id
    const opened = allowances.get(workspace) ?? openAllowance(c.systemIn(workspace), days)
    allowances.set(workspace, opened)
    const [allowance, posts] = await Promise.all([opened, findPosts(workspace)])
    const dayOf = (instant: number) => clockIn(time_zone, new Date(instant)).day
    const [from, to] = [new Date(start_date), new Date(end_date)]
    const [first, last] = [from.getTime(), to.getTime() - 1].map(instant => allowance.at(dayOf(instant)))
    const years = first!.year.year === last!.year.year ? [first!] : [first!, last!]

    const colleagues = posts.accountsOf(step.team_id).filter(account => posts.emailOf(account) !== user_email)
    const [away, own] = await Promise.all([
      listLeaveFacts(c.queries, colleagues, { from, to, isApproved: true }),
      listLeaveFacts(c.queries, [posts.accountOf(user_email)], { from: years[0]!.from, to: years.at(-1)!.to }),
    ])
    const people = await findPeople(c.queries, [...new Set(away.map(each => each.user_email))])
    return [
      id,
      {
        balances: years.map(year => ({
          ...toBalances([user_email], own, year)[0]!,
          asked_minutes: leaveBalance(user_email, [leave], year).used_minutes,
        })),
        away: people.map(({ email, full_name }) => full_name || email),
      },
    ]
  }
  return new Map((await Promise.all(requests.map(readOutlook))).filter(each => !!each))
}
