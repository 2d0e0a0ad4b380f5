import type * as functions from '#common/attendance/functions.ts'
import type { InputOf } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import { formatDate } from '#common/core/text/dates.ts'
import { joinFacts } from '#common/core/text/joinFacts.ts'
import { clockIn } from '#common/core/text/timeZones.ts'
import { textIn } from '#server/attendance/copy.ts'
import { invalidShift, notHere, onLeave, shiftOverlaps } from '#server/attendance/errors.ts'
import { openCharges, takePart } from '#server/attendance/participants.ts'
import { findLeave } from '#server/attendance/shared/findLeave.ts'
import { findShifts } from '#server/attendance/shared/findShifts.ts'
import { readCalendar } from '#server/attendance/shared/readCalendar.ts'
import { findPeople, readAccount, timeZoneOf } from '#server/core/accounts/accounts.ts'
import { waitForTurn } from '#server/core/database/waitForTurn.ts'
import { forbidden, notFound } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'
import { readTimeZone } from '#server/core/jobs/forEachRecord.ts'
import { inEachLanguage, notify } from '#server/notifications/shared/notify.ts'

const LONGEST_MS = 24 * 3_600_000

const news = { SHIFT_PLANNED: 'You have a new shift', SHIFT_REMOVED: 'Your shift was removed' } as const

/** Nobody hears of their own planning, nor of what is over. */
async function tellOfShift(
  c: Changing,
  { employee_email, starts_at, ends_at, role }: RecordOf<'EmployeeShift'>,
  type: keyof typeof news,
) {
  const [person] = await findPeople(c.queries, [employee_email])
  if (!person || employee_email === c.caller.email || Date.parse(ends_at) < Date.now()) return
  const { workspace } = c.caller
  const timeZone = timeZoneOf(await readAccount(c.queries, person.id)) ?? (await readTimeZone(c.queries, workspace))
  const time = { hour: '2-digit', minute: '2-digit', hourCycle: 'h23', timeZone } as const
  const day = { weekday: 'long', month: 'long', day: 'numeric', ...(await readCalendar(c, workspace)) } as const
  await c.start(notify, {
    to: [person.id],
    event: 'reminders',
    type,
    title: inEachLanguage(language => textIn(language)(news[type])),
    message: inEachLanguage(language => {
      const from = formatDate(starts_at, language, { ...day, ...time })
      return joinFacts([`${from} – ${formatDate(ends_at, language, time)}`, role])
    }),
    url: `/Attendance?section=shifts&day=${clockIn(timeZone, new Date(starts_at)).day}`,
    workspace,
    actor: c.caller.email,
  })
}

async function checkCharge(c: Changing, employee_email: string) {
  const posts = await takePart(c)
  if (!openCharges(c, posts).includes(employee_email)) throw forbidden()
  return posts
}

export async function createShift(
  { employeeEmail, startsAt, endsAt, role }: InputOf<typeof functions.createEmployeeShift>,
  c: Changing,
) {
  const length = Date.parse(endsAt) - Date.parse(startsAt)
  if (!(length > 0 && length <= LONGEST_MS)) throw invalidShift()
  const posts = await checkCharge(c, employeeEmail)
  if (!(await posts.hasAttendance(employeeEmail))) throw notHere()
  const [starts_at, ends_at] = [startsAt, endsAt].map(at => new Date(at).toISOString()) as [string, string]
  // Two leads may plan for the same person at once.
  await waitForTurn(c.queries, `shifts of ${employeeEmail} in ${c.caller.workspace}`)
  const taken = await findShifts(c.asSystem, { person: employeeEmail, from: starts_at, to: ends_at })
  if (taken.length) throw shiftOverlaps()
  const away = await findLeave(c, { people: [employeeEmail], from: new Date(starts_at), to: new Date(ends_at) })
  // Whoever is free from Monday on may still work on Sunday until two. A night that lies in Monday for the most part is Monday's.
  const middle = new Date(Date.parse(starts_at) + length / 2).toISOString()
  if (away.some(leave => leave.leave_type !== 'DAILY' || leave.start_date <= middle)) throw onLeave()
  const shift = await c.asSystem.create('EmployeeShift', {
    employee_email: employeeEmail,
    starts_at,
    ends_at,
    ...(role && { role }),
  })
  await tellOfShift(c, shift, 'SHIFT_PLANNED')
  return shift
}

export async function deleteShift({ shift_id }: InputOf<typeof functions.deleteEmployeeShift>, c: Changing) {
  const [shift] = await c.asSystem.list('EmployeeShift', { query: { id: shift_id } })
  if (!shift) throw notFound()
  await checkCharge(c, shift.employee_email)
  await c.asSystem.remove('EmployeeShift', shift_id)
  await tellOfShift(c, shift, 'SHIFT_REMOVED')
  return {}
}
