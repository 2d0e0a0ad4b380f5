import type { Absence } from '#common/attendance/leave/functions.ts'
import { listLeaveFacts } from '#server/attendance/queries.ts'
import { findPeople } from '#server/core/accounts/accounts.ts'
import type { Reading } from '#server/core/feature.ts'

/** When these people, by their addresses, are away between two instants: their approved leave, and what all may know of it. */
export async function findLeave(
  { queries }: Pick<Reading, 'queries'>,
  { people, from, to }: { people: readonly string[]; from: Date; to: Date },
): Promise<Absence[]> {
  const accounts = (await findPeople(queries, people)).map(({ id }) => id)
  const leave = await listLeaveFacts(queries, accounts, { from, to, isApproved: true })
  return leave.map(
    ({ user_email, leave_type, start_date, end_date, daily_start_date, daily_end_date, time_zone, public_reason }) => ({
      user_email,
      leave_type,
      start_date,
      end_date,
      daily_start_date,
      daily_end_date,
      time_zone,
      public_reason,
    }),
  )
}

export function findLeaveNow(c: Pick<Reading, 'queries'>, people: readonly string[]) {
  const now = Date.now()
  return findLeave(c, { people, from: new Date(now), to: new Date(now + 1) })
}
