import type * as functions from '#common/attendance/functions.ts'
import type { InputOf } from '#common/core/functions.ts'
import { invalidShift, notHere, shiftOverlaps } from '#server/attendance/errors.ts'
import { openCharges, takePart } from '#server/attendance/participants.ts'
import { waitForTurn } from '#server/core/database/waitForTurn.ts'
import { forbidden, notFound } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'

const LONGEST_MS = 24 * 3_600_000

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
  const near = await c.asSystem.list('EmployeeShift', {
    query: { employee_email: employeeEmail },
    where: [
      { field: 'starts_at', texts: ['', ends_at], isRange: true },
      { field: 'ends_at', texts: [starts_at, ''], isRange: true },
    ],
  })
  // A search takes what touches the time, too.
  if (near.some(shift => shift.starts_at < ends_at && shift.ends_at > starts_at)) throw shiftOverlaps()
  return c.asSystem.create('EmployeeShift', {
    employee_email: employeeEmail,
    starts_at,
    ends_at,
    ...(role && { role }),
  })
}

export async function deleteShift({ shift_id }: InputOf<typeof functions.deleteEmployeeShift>, c: Changing) {
  const [shift] = await c.asSystem.list('EmployeeShift', { query: { id: shift_id } })
  if (!shift) throw notFound()
  await checkCharge(c, shift.employee_email)
  await c.asSystem.remove('EmployeeShift', shift_id)
  return {}
}
