import type * as functions from '#common/attendance/functions.ts'
import type { AttendanceEntry, Span } from '#common/attendance/functions.ts'
import { MOST_CAPACITY_DAYS } from '#common/attendance/records.ts'
import type { AnswerOf, InputOf } from '#common/core/functions.ts'
import { groupBy } from '#common/core/groupBy.ts'
import { listParticipants, openCharges, takePart } from '#server/attendance/participants.ts'
import { listWork, sumShifts, sumWork, type Work } from '#server/attendance/queries.ts'
import { findLeaveNow } from '#server/attendance/shared/findLeave.ts'
import { readWorkIntervals } from '#server/calendar/shared/readWorkIntervals.ts'
import { listColleagues } from '#server/core/accounts/accounts.ts'
import { wrongInput } from '#server/core/errors.ts'
import type { Reading } from '#server/core/feature.ts'
import { readPresence } from '#server/core/live/presence.ts'

interface Period {
  from: string
  to: string
}

const DAY_MS = 86_400_000
const all = 1_000_000

function readPeriod({ from, to }: Period, mostDays: number) {
  const length = Date.parse(to) - Date.parse(from)
  if (length <= 0 || length > mostDays * DAY_MS) throw wrongInput('This period is too long, or ends before it begins.')
  return { from: new Date(from).toISOString(), to: new Date(to).toISOString() }
}

/** Work that nobody ends does not go on for longer: see `endForgotten.ts`. */
const LONGEST_WORK_MS = 2 * DAY_MS

const sinceWhen = ({ from }: Period) => new Date(Date.parse(from) - LONGEST_WORK_MS).toISOString()

/** The work in a period of whoever the caller looks after, and their own. */
const listKnownWork = ({ caller, queries }: Reading, period: Period, people: string[] | undefined) =>
  listWork(queries, caller.workspace, { ...period, earliest: sinceWhen(period), people })

const spanOf = ({ clock_in_at, clock_out_at }: Work): Span => ({ start_at: clock_in_at, end_at: clock_out_at ?? null })

export async function readDashboard(
  input: InputOf<typeof functions.wellbeingDashboard>,
  c: Reading,
): Promise<AnswerOf<typeof functions.wellbeingDashboard>> {
  const { from, to } = readPeriod(input, 2)
  const posts = await takePart(c)
  const people = await listParticipants(c, posts)
  const emails = people.map(({ email }) => email)
  const { workspace } = c.caller
  const charges = openCharges(c, posts)
  const [presence, states, intervals, leave, work] = await Promise.all([
    readPresence(
      c.queries,
      people.map(({ id }) => id),
    ),
    c.asSystem.list('AvailabilityRecord', { limit: all }),
    readWorkIntervals(c, { workspace, people: emails, from: new Date(from), to: new Date(to) }),
    findLeaveNow(c, emails),
    listKnownWork(c, { from, to }, charges.of(emails)),
  ])
  const stateOf = new Map(states.map(state => [state.employee_email, state]))
  const leaveOf = new Map(leave.map(each => [each.user_email, each]))
  const workOf = groupBy(work, ({ employee_email }) => employee_email)
  return {
    users: people.map(({ id, email }) => {
      const { isOnline = false, lastSeenAt } = presence[email] ?? {}
      const { shifts = [], leave: absences = [] } = intervals.get(email) ?? {}
      const away = leaveOf.get(email)
      const state = stateOf.get(email)
      return {
        id,
        email,
        isOnline,
        lastSeenAt,
        ...(state && { availability: state.status, note: state.note, lastOkAt: state.last_ok_at }),
        ...(away && { leave: away }),
        shifts: [...shifts],
        absences: [...absences],
        ...((email === c.caller.email || charges.includes(email)) && {
          worked: (workOf.get(email) ?? []).map(spanOf),
        }),
      }
    }),
  }
}

export async function readHrOperations(
  input: InputOf<typeof functions.hrOperations>,
  c: Reading,
): Promise<AnswerOf<typeof functions.hrOperations>> {
  const period = readPeriod(input, 40)
  const posts = await takePart(c)
  const charges = openCharges(c, posts)
  const [people, colleagues] = await Promise.all([
    listParticipants(c, posts),
    listColleagues(c.queries, c.caller.workspace),
  ])
  const emails = people.map(({ email }) => email)
  const work = await listKnownWork(c, period, charges.of(emails))
  const names = new Map(colleagues.map(({ email, full_name }) => [email, full_name]))
  return {
    attendance: work.map((each): AttendanceEntry => ({
      ...each,
      employee_name: names.get(each.employee_email) || each.employee_email,
    })),
    managed_member_emails: emails.filter(charges.includes),
  }
}

export async function readCapacity(
  input: InputOf<typeof functions.getAttendanceCapacity>,
  c: Reading,
): Promise<AnswerOf<typeof functions.getAttendanceCapacity>> {
  const period = readPeriod(input, MOST_CAPACITY_DAYS)
  const posts = await takePart(c)
  const charges = openCharges(c, posts)
  const people = (await listParticipants(c, posts))
    .map(({ email }) => email)
    .filter(email => email === c.caller.email || charges.includes(email))
  const search = { ...period, earliest: sinceWhen(period), people }
  const [scheduled, attended, leave, states] = await Promise.all([
    sumShifts(c.queries, c.caller.workspace, search),
    sumWork(c.queries, c.caller.workspace, search),
    findLeaveNow(c, people),
    c.asSystem.list('AvailabilityRecord', { limit: all }),
  ])
  const away = new Set(leave.map(({ user_email }) => user_email))
  const stateOf = new Map(states.map(({ employee_email, status }) => [employee_email, status]))
  return people.map(email => ({
    email,
    scheduledSeconds: scheduled.get(email) ?? 0,
    attendedSeconds: attended.get(email) ?? 0,
    availability: away.has(email) ? 'UNAVAILABLE' : stateOf.get(email),
  }))
}
