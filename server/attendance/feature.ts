import '#server/attendance/copy.ts'
import { z } from 'zod'
import { principalKey } from '#common/access/principals.ts'
import * as functions from '#common/attendance/functions.ts'
import { AVAILABILITIES } from '#common/attendance/records.ts'
import { readWellbeingSettings } from '#common/attendance/wellbeingSettings.ts'
import type { Patch } from '#common/core/records.ts'
import { PAGE_SIZES } from '#common/people/pageSizes.ts'
import { scheduleFields } from '#server/admin/shared/saveSchedule.ts'
import { followHr, saveHrApprovers, updateSettings } from '#server/attendance/changeSettings.ts'
import { checkOnline, checkWorkspace } from '#server/attendance/checkOnline.ts'
import { clockAttendance, endWorkOf } from '#server/attendance/clock.ts'
import { endForgottenWork, endIfForgotten } from '#server/attendance/endForgotten.ts'
import { okCheckinOff } from '#server/attendance/errors.ts'
import { takePart } from '#server/attendance/participants.ts'
import { createShift, deleteShift } from '#server/attendance/planShifts.ts'
import { readCapacity, readDashboard, readHrOperations } from '#server/attendance/readAttendance.ts'
import { may, member, owner } from '#server/core/access.ts'
import { waitForTurn } from '#server/core/database/waitForTurn.ts'
import { type Changing, feature } from '#server/core/feature.ts'
import { email, id, revision, someOf } from '#server/core/inputs.ts'
import { followClosed, isOfMembers } from '#server/core/reach/followClosed.ts'

const instant = z.iso.datetime()
const availability = z.enum(AVAILABILITIES)
const note = z.string().trim().max(200)
const minutes = z.int().min(1).max(10_000)
const settings = z
  .object({
    enableOkCheckin: z.boolean(),
    okResetMinutes: minutes,
    listPageSize: z.union(PAGE_SIZES.map(size => z.literal(size))),
    onlineCheck: z.object({
      enabled: z.boolean(),
      offlineMinutes: minutes,
      channels: z.object({ notification: z.boolean(), email: z.boolean(), sms: z.boolean() }),
      message: z.string().trim().max(1000),
    }),
  })
  .partial().shape

/** Notes what the caller says of themselves. */
async function saveOwnState(c: Changing, patch: Patch<'AvailabilityRecord'>) {
  const { email: employee_email, workspace } = c.caller
  await waitForTurn(c.queries, `availability of ${employee_email} in ${workspace}`)
  const [known] = await c.asSystem.list('AvailabilityRecord', { query: { employee_email }, limit: 1 })
  return known
    ? c.asSystem.update('AvailabilityRecord', known.id, { said_at: known.said_at ?? known.updated_date, ...patch })
    : c.asSystem.create('AvailabilityRecord', { status: 'AVAILABLE', ...patch, employee_email })
}

export default feature(functions, f => {
  const byServer = { parent: 'Workspace', write: 'SYSTEM', skipsTrash: true } as const
  f.record('EmployeeShift', {
    fields: {
      employee_email: email,
      starts_at: instant,
      ends_at: instant,
      role: z.string().trim().max(100).optional(),
    },
    read: 'VIEW',
    readFromOutside: 'MANAGE',
    index: ['employee_email'],
    ...byServer,
  })
  f.record('AvailabilityRecord', {
    fields: {
      employee_email: email,
      status: availability,
      note: note.optional(),
      said_at: instant.optional(),
      last_ok_at: instant.nullish(),
    },
    read: 'VIEW',
    readFromOutside: 'MANAGE',
    index: ['employee_email'],
    ...byServer,
  })
  f.record('AttendanceRecord', {
    fields: {
      employee_email: email,
      clock_in_at: instant,
      clock_out_at: instant.nullish(),
      worked_minutes: z.int().min(0).optional(),
      status: z.enum(['CLOCKED_IN', 'COMPLETED']),
    },
    // Whoever leads a team asks for the hours of its people with `hrOperations`.
    read: 'VIEW',
    circle: ({ employee_email }) => ({ [principalKey('USER', employee_email)]: 'VIEW' }),
    sample: { employee_email: 'ada@example.com' },
    others: 'NONE',
    admitsManagers: true,
    index: ['employee_email', 'status'],
    ...byServer,
  })
  f.record('WellbeingSettings', { fields: settings, read: 'VIEW', readFromOutside: 'MANAGE', ...byServer })
  f.record('AbsenceNotice', {
    fields: { employee_email: email, since: instant },
    read: 'MANAGE',
    isUnwatched: true,
    ...byServer,
  })

  f.follow('BusinessRoleAssignment', followHr)
  followClosed(f, isOfMembers, endWorkOf)

  const period = { from: instant, to: instant }
  f.function('wellbeingDashboard', { input: period, access: member }, readDashboard)
  f.function('hrOperations', { input: period, access: member }, readHrOperations)
  f.function('getAttendanceCapacity', { input: period, access: member }, readCapacity)
  f.function('markOk', { input: {}, access: member }, async (_, c) => {
    await takePart(c)
    const [stored] = await c.asSystem.list('WellbeingSettings', { limit: 1 })
    if (!readWellbeingSettings(stored).enableOkCheckin) throw okCheckinOff()
    return saveOwnState(c, { last_ok_at: new Date().toISOString() })
  })
  f.function('updateAvailability', { input: { status: availability, note }, access: member }, async (state, c) => {
    await takePart(c)
    return saveOwnState(c, { ...state, said_at: new Date().toISOString() })
  })
  f.function(
    'clockAttendance',
    {
      input: { action: z.enum(['CLOCK_IN', 'CLOCK_OUT']), attendanceId: id.optional() },
      access: member,
      once: 'CLOCK',
    },
    clockAttendance,
  )
  f.function(
    'createEmployeeShift',
    {
      input: { employeeEmail: email, startsAt: instant, endsAt: instant, role: z.string().trim().max(100) },
      access: member,
      once: 'SHIFT',
    },
    createShift,
  )
  f.function('deleteEmployeeShift', { input: { shift_id: id }, access: member }, deleteShift)
  f.function(
    'updateWellbeingSettings',
    {
      input: {
        ...settings,
        schedule: z.object({ ...scheduleFields, revision }).optional(),
      },
      access: may('rollcall.settings.manage'),
    },
    updateSettings,
  )
  f.function('saveHrApprovers', { input: { emails: someOf(email) }, access: owner }, saveHrApprovers)

  f.job(endForgottenWork, (_, { forEachRecord }) =>
    forEachRecord('AttendanceRecord', { status: 'CLOCKED_IN' }, endIfForgotten),
  )
  f.job(checkOnline, (_, { forEachRecord }) =>
    forEachRecord(
      'WellbeingSettings',
      {},
      ({ onlineCheck }, c) => onlineCheck?.enabled && checkWorkspace(onlineCheck, c),
    ),
  )
})
