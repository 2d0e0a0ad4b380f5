import type { WorkIntervals } from '#common/calendar/workTime.ts'
import { groupBy } from '#common/core/groupBy.ts'
import { findLeave } from '#server/attendance/shared/findLeave.ts'
import type { Reading } from '#server/core/feature.ts'

const WEEK_MS = 7 * 86_400_000

interface Asked {
  workspace: string
  /** Their addresses. */
  people: readonly string[]
  from: Date
  to: Date
}

/**
 * What is true of these people alone when it comes to their work between two instants, for `workPeriods`. One shift counts for its
 * whole week, so those of the weeks around are there too.
 */
export async function readWorkIntervals(
  c: Pick<Reading, 'queries' | 'systemIn'>,
  { workspace, people, from, to }: Asked,
): Promise<Map<string, WorkIntervals>> {
  const [shifts, leave] = await Promise.all([
    c.systemIn(workspace).list('EmployeeShift', {
      where: [
        { field: 'starts_at', texts: ['', new Date(to.getTime() + WEEK_MS).toISOString()], isRange: true },
        { field: 'ends_at', texts: [new Date(from.getTime() - WEEK_MS).toISOString(), ''], isRange: true },
      ],
      limit: 1_000_000,
    }),
    findLeave(c, { people, from, to }),
  ])
  const shiftsOf = groupBy(shifts, ({ employee_email }) => employee_email)
  const leaveOf = groupBy(leave, ({ user_email }) => user_email)
  return new Map(
    people.map(email => [
      email,
      {
        shifts: shiftsOf.get(email)?.map(({ starts_at, ends_at }) => ({ start_at: starts_at, end_at: ends_at })) ?? [],
        leave:
          leaveOf.get(email)?.map(({ start_date, end_date }) => ({ start_at: start_date, end_at: end_date })) ?? [],
      },
    ]),
  )
}
