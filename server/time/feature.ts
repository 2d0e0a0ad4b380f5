/*
 * Declares the records for logged hours, pay and running timers, the reactions to tasks that
 * change, close or return, and the functions people call. Stopping a timer and adding hours by
 * hand both lead to time entries, which the timesheets are drawn from. The records can't be
 * written from outside, so a change has to pass the access rules of a function first.
 */
import '#server/time/copy.ts'
import { z } from 'zod'
import { isDecimal } from '#common/core/decimals.ts'
import type { Records } from '#common/core/records.ts'
import { taskCapabilities } from '#common/tasks/taskCapabilities.ts'
import * as functions from '#common/time/functions.ts'
import { PAY_CURRENCIES } from '#common/time/taskPay.ts'
import { may, member, on, type Rule } from '#server/core/access.ts'
import { waitForTurn } from '#server/core/database/waitForTurn.ts'
import { forbidden } from '#server/core/errors.ts'
import { feature } from '#server/core/feature.ts'
import { day, email, id, timeZone } from '#server/core/inputs.ts'
import { followClosed, isShared } from '#server/core/reach/followClosed.ts'
import { fixedId } from '#server/core/records/fixedId.ts'
import { followReturns } from '#server/core/records/followReturns.ts'
import { standingOn } from '#server/tasks/shared/standingOn.ts'
import { addTimeEntry, countReturned, followTasks, removeTimeEntry } from '#server/time/timeEntries.ts'
import { startTimer, stopTimer, stopTimersOf } from '#server/time/timer.ts'
import { getTimesheet, getTimesheetEntries, seesTeam } from '#server/time/timesheet.ts'

const instant = z.iso.datetime()

/** Partners have their own workspace for their hours. */
const onTask: [Rule<unknown>, ReturnType<typeof on<'task_id'>>] = [member, on('Task', 'task_id', 'VIEW')]

/** Whoever works on the task: its hours count for the whole team. */
const worksOnTask: Rule<{ task_id: string }> = {
  needs: 'workspace',
  // A task the caller can't view is refused by the first check. The record it returns then
  // decides, with the caller's standing on the task, whether time may be logged.
  async check({ task_id }, c) {
    const { doc } = (await c.check('Task', task_id, 'VIEW')) as { doc: Records['Task'] }
    if (!taskCapabilities(doc, await standingOn(c, task_id)).canLogTime) throw forbidden()
  },
}

/** Whoever pays people does so for each task in their timesheets, also if it is gone or closed to them. */
const paysTask: Rule<{ task_id: string }> = {
  needs: 'workspace',
  async check({ task_id }, c) {
    // Read as the system, since the task may be closed to the caller. One entry that is shared or
    // their own is enough. Without one, also when nothing has been logged, they must be able to
    // view the task.
    const worked = await c.asSystem.list('TimeEntry', { query: { task_id }, limit: 1000 })
    if (!worked.some(({ is_personal, user_email }) => !is_personal || user_email === c.caller.email))
      await c.check('Task', task_id, 'VIEW')
  },
}

/**
 * Carried by timers and entries alike, so hours can be placed even when their task is gone.
 */
const place = { list_id: z.string().nullish(), space_id: z.string().nullish(), is_personal: z.boolean().optional() }

export default feature(functions, f => {
  // Nobody writes these from outside: the server counts the time, and keeps the sum of each task. People read their own with
  // `getTimesheetEntries`.
  f.record('TimeEntry', {
    fields: {
      task_id: id,
      user_email: z.email(),
      start_at: instant,
      end_at: instant,
      duration_seconds: z.int().min(0),
      is_billable: z.boolean(),
      note: z.string().max(5000).nullish(),
      source: z.enum(['timer', 'manual']),
      ...place,
    },
    // They outlive their task: somebody has worked on it.
    parent: 'Workspace',
    read: 'MANAGE',
    write: 'SYSTEM',
    index: ['task_id', 'user_email'],
    projections: { hours: ['task_id', 'user_email', 'start_at', 'end_at', 'duration_seconds'] },
    skipsTrash: true,
  })
  const amount = z
    .string()
    .refine(text => isDecimal(text) && !text.startsWith('-'), 'This is no amount, such as 12.50.')
    .meta({ examples: ['12.50'] })
  // Used by the record and by `saveTaskPay`, so both accept the same amounts and currencies.
  const pay = { hourly_rate: amount, fixed_amount: amount, currency: z.enum(PAY_CURRENCIES) }
  f.record('TaskPay', {
    fields: { task_id: id, ...pay },
    // It outlives its task too: the time on it is still paid.
    parent: 'Workspace',
    read: 'VIEW',
    write: 'SYSTEM',
    permissions: { read: 'view_team_timesheets' },
    index: ['task_id'],
    skipsTrash: true,
  })
  f.record('RunningTimer', {
    home: 'person',
    fields: {
      task_id: id,
      task_number: z.number().nullish(),
      task_title: z.string(),
      start_at: instant,
      is_billable: z.boolean(),
      ...place,
    },
    write: 'SYSTEM',
    skipsTrash: true,
  })

  // Somebody who has lost access can't call `stopTimer` any more, so their timer is ended for
  // them.
  followClosed(f, isShared, stopTimersOf)
  f.follow('Task', followTasks)
  // Time logged while a task or its list was deleted reaches the task's sum here, on its return.
  followReturns(f, countReturned)

  f.function(
    'startTimer',
    { input: { task_id: id, is_billable: z.boolean().optional() }, access: [...onTask, worksOnTask] },
    startTimer,
  )
  // Needs no task: a person has one timer at most, and may stop it after its task was deleted.
  f.function('stopTimer', { input: { workspace_id: id }, access: member }, stopTimer)
  f.function(
    'addTimeEntry',
    {
      input: {
        task_id: id,
        start_at: instant,
        end_at: instant,
        is_billable: z.boolean(),
        note: z.string().trim().max(5000),
        user_email: email.optional(),
      },
      access: [...onTask, worksOnTask],
      once: 'TIME_ENTRY',
    },
    addTimeEntry,
  )
  // Membership is the one rule here; an entry of somebody else is answered with `removed: false`.
  f.function('removeTimeEntry', { input: { entry_id: id }, access: member }, removeTimeEntry)
  const period = { from: day, to: day, timeZone, member: email.optional() }
  f.function(
    'getTimesheet',
    { input: { ...period, offset: z.int().min(0), isUnpaid: z.boolean().optional() }, access: member },
    getTimesheet,
  )
  f.function(
    'getTimesheetEntries',
    {
      input: { ...period, after: z.string().max(1000).optional(), limit: z.int().min(1).max(2000).optional() },
      access: member,
    },
    getTimesheetEntries,
  )
  f.function(
    'saveTaskPay',
    { input: { task_id: id, ...pay }, access: [may('view_team_timesheets'), paysTask] },
    async ({ task_id, ...pay }, c) => {
      // Looking up and writing are two steps. Without taking turns, two saves for one task could
      // both find nothing and both try to create its pay.
      await waitForTurn(c.queries, `pay of ${task_id}`)
      const [stored] = await c.asSystem.list('TaskPay', { query: { task_id }, limit: 1 })
      return stored
        ? c.asSystem.update('TaskPay', stored.id, pay)
        : c.asSystem.create('TaskPay', { id: fixedId(task_id, 'TaskPay'), task_id, ...pay })
    },
  )
  f.function('getTimeEntries', { input: { task_id: id }, access: onTask }, async ({ task_id }, c) => {
    const isWhole = seesTeam(c)
    // Undefined leaves the query open to everybody's entries; whoever doesn't see the team is held
    // to their own.
    const user_email = isWhole ? undefined : c.caller.email
    const entries = await c.asSystem.list('TimeEntry', { query: { task_id, user_email }, limit: 1000 })
    // Newest start first. The times are UTC texts, so comparing them as text follows the clock
    // when they are written in the same form.
    return { entries: entries.toSorted((one, other) => (one.start_at < other.start_at ? 1 : -1)), isWhole }
  })
})
