/*
 * Plays several people of one workspace against the time functions and checks their answers along
 * with the sums, timers and timesheets left behind. The tests share one door and its records, so
 * they make their own tasks, and the timesheet tests keep to their own dates. Bea has to end a
 * test without a running timer, or the next start would log time on the wrong task. Worked time is
 * simulated by moving a timer's start back.
 */
import { expect, test } from 'vitest'
import type { Patch, RecordOf } from '#common/core/records.ts'
import type { Timesheet, TimesheetEntries } from '#common/time/timesheet.ts'
import roles from '#server/roles/feature.ts'
import spaces from '#server/spaces/feature.ts'
import tasks from '#server/tasks/feature.ts'
import time from '#server/time/feature.ts'
import workflows from '#server/workflows/feature.ts'
import workspaces from '#server/workspaces/feature.ts'
import { named, openTestDoor } from '#tests/door.ts'
import { taskEdit } from '#tests/taskEdit.ts'

const { call, door } = await openTestDoor([roles, spaces, tasks, time, workflows, workspaces])
/**
 * Hands back the data of an answer, or the answer itself where it has none, so a refusal can be
 * compared with a text such as '403 FORBIDDEN'.
 */
const ask = async (person: string, name: string, input: object, key?: string) => {
  const answer = await call(person, `POST /functions/${name}`, input, named(key))
  return answer.data ?? answer
}
await call('ada', 'POST /entities/List', { id: 'plans', name: 'Plans', space_id: 'studio' })
const add = async (id: string) => {
  await call('ada', `POST /tasks/${id}/edits`, taskEdit({ title: id, list_id: 'plans' }, 'create'))
  return id
}
/**
 * Reads the sum kept on the task, not its entries. It is undefined, not 0, while nothing has been
 * logged.
 */
const loggedOn = async (id: string) => (await call('ada', `GET /entities/Task/${id}`)).logged_seconds
const timersOf = (person: string) => call(person, 'POST /entities/RunningTimer/filter', {})
/** As if Bea had started so many seconds earlier. */
const wait = (seconds: number) =>
  door.change({ account: 'bea', email: 'bea@example.com' }, async c => {
    const own = c.systemIn('workspace')
    // Relies on a timer running: without one, `timer!.id` below throws.
    const [timer] = await own.list('RunningTimer')
    // The start is set from now, so a second `wait` replaces the first instead of adding to it.
    const start_at = new Date(Date.now() - seconds * 1000).toISOString()
    await own.update('RunningTimer', timer!.id, { start_at })
  })

test('one timer runs for each person, and what it has counted stands on the task', async () => {
  const [plan, build] = [await add('plan'), await add('build')]
  // Both starts are sent before either is answered, and still have to agree on a single timer.
  const both = await Promise.all([1, 2].map(() => ask('bea', 'startTimer', { task_id: plan })))
  expect(both[0].active).toMatchObject({ task_title: 'plan' })
  expect(both[1].active.id).toBe(both[0].active.id)
  expect(await timersOf('ada')).toEqual([])
  await wait(90)
  // Whoever goes on to the next task has worked on this one.
  await ask('bea', 'startTimer', { task_id: build })
  expect(await loggedOn(plan)).toBe(90)
  expect(await timersOf('bea')).toMatchObject([{ task_id: build }])
  await wait(60)
  // One of two simultaneous stops gets the entry. The other has none, which `flatMap` drops, so
  // the 60 seconds are logged once.
  const stops = await Promise.all([1, 2].map(() => ask('bea', 'stopTimer', { workspace_id: 'workspace' })))
  expect(stops.flatMap(({ entry }) => entry ?? [])).toMatchObject([
    { task_id: build, duration_seconds: 60, user_email: 'bea@example.com', source: 'timer' },
  ])
  expect(await timersOf('bea')).toEqual([])
  expect(await ask('una', 'startTimer', { task_id: plan })).toMatch(/^40[34]/)

  // Nobody could stop the timer of somebody who is gone, or reads nothing but their email.
  const change = (patch: Patch<'WorkspaceMembership'>) =>
    door.change({ account: 'ada', email: 'ada@example.com' }, c =>
      c.systemIn('workspace').update('WorkspaceMembership', 'member-bea', patch),
    )
  // The sum on `build` grows: 60 seconds from the stop above, then 30 in each round, which makes
  // 90 and 120.
  for (const [gone, back, seconds] of [
    [{ status: 'deactivated' }, { status: 'active' }, 90],
    [{ access_mode: 'EMAIL_ONLY' }, { access_mode: 'FULL' }, 120],
  ] as const) {
    await ask('bea', 'startTimer', { task_id: build })
    await wait(30)
    // Losing access is what ends the timer here, without a call to `stopTimer`. Bea is let back in
    // so that she can ask for her timers and start the next round.
    await change(gone)
    await change(back)
    expect([await timersOf('bea'), await loggedOn(build)]).toEqual([[], seconds])
  }
})

test('what a timer counts while its task or list lies in Deleted items stands on the task once that is back', async () => {
  await call('ada', 'POST /entities/List', { id: 'attic', name: 'Attic', space_id: 'studio' })
  const task = await add('beam')
  // The first round deletes the task itself, the second the list it has been moved to.
  for (const [at, id] of [task, 'attic'].entries()) {
    await ask('bea', 'startTimer', { task_id: task })
    await wait(60)
    await (at
      ? call('ada', `DELETE /entities/List/${id}`)
      : call('ada', `POST /tasks/${id}/edits`, taskEdit({}, 'delete')))
    // The task is out of reach by now, yet the entry is written and names the list the task was
    // in.
    const { entry } = await ask('bea', 'stopTimer', { workspace_id: 'workspace' })
    expect(entry).toMatchObject({ task_id: task, list_id: at ? 'attic' : 'plans' })
    const [item] = await call('ada', 'POST /entities/TrashItem/filter', { query: { original_id: id } })
    await call('ada', `POST /entities/TrashItem/${item.id}/restore`)
    // 60 seconds after the first round and 120 after the second: a restore must not add again what
    // an earlier one has counted.
    expect(await loggedOn(task)).toBe(60 * (at + 1))
    await call('ada', `POST /tasks/${task}/edits`, taskEdit({ list_id: 'attic' }))
  }
})

test('a timer that was forgotten stores nothing: its person is asked for the hours, also by starting the next', async () => {
  const [shed, roof] = [await add('shed'), await add('roof')]
  await ask('bea', 'startTimer', { task_id: shed })
  // Stored, this would be 230400 seconds. Such a timer is reported as `forgotten` instead.
  await wait(64 * 3600)
  // Also whoever goes on with the same task.
  expect(await ask('bea', 'startTimer', { task_id: shed })).toMatchObject({ forgotten: { task_id: shed } })
  await wait(64 * 3600)
  // The report doesn't block the start: the timer on the roof runs from here, and is the one moved
  // back next.
  expect(await ask('bea', 'startTimer', { task_id: roof })).toMatchObject({ forgotten: { task_id: shed } })
  await wait(64 * 3600)
  expect(await ask('bea', 'stopTimer', { workspace_id: 'workspace' })).toMatchObject({
    entry: null,
    forgotten: { task_id: roof },
  })
  expect([await timersOf('bea'), await loggedOn(shed), await loggedOn(roof)]).toEqual([[], undefined, undefined])
})

test('only whoever edits a task or is assigned to it counts time on it', async () => {
  const task_id = await add('fence')
  // Viewing is enough to ask for entries, but not to log time.
  const grant = { entity_type: 'Task', entity_id: task_id, principal_type: 'USER', access_level: 'VIEW' }
  await call('ada', 'POST /entities/EntityAccess', { ...grant, principal_id: 'gil@example.com' })
  const hour = { start_at: '2025-03-03T08:00:00Z', end_at: '2025-03-03T09:00:00Z' }
  const entry = { task_id, ...hour, is_billable: true, note: '' }
  expect(await ask('gil', 'getTimeEntries', { task_id })).toEqual({ entries: [], isWhole: false })
  expect(await ask('gil', 'addTimeEntry', entry)).toBe('403 FORBIDDEN')
  expect(await ask('gil', 'startTimer', { task_id })).toBe('403 FORBIDDEN')
  // The grant stays at VIEW, so it is the assignment that lets the same entry through.
  await call('ada', `POST /tasks/${task_id}/edits`, taskEdit({ assignee_emails: ['gil@example.com'] }))
  expect(await ask('gil', 'addTimeEntry', entry)).toMatchObject({ user_email: 'gil@example.com' })
})

test('time is added by hand once, and taken back by whoever it belongs to', async () => {
  const task_id = await add('sketch')
  const hour = { start_at: '2025-03-03T08:00:00Z', end_at: '2025-03-03T09:00:00Z' }
  const entry = { task_id, ...hour, is_billable: true, note: 'Sketches' }
  // The repeat with the same key returns the stored entry, so the sum stays at 3600 instead of
  // reaching 7200.
  const stored: RecordOf<'TimeEntry'> = await ask('bea', 'addTimeEntry', entry, 'once')
  expect((await ask('bea', 'addTimeEntry', entry, 'once')).id).toBe(stored.id)
  expect(await loggedOn(task_id)).toBe(3600)
  // An end equal to the start is refused too, so there are no empty entries.
  expect(await ask('bea', 'addTimeEntry', { ...entry, end_at: hour.start_at })).toBe('400 INVALID_TIME_RANGE')
  // From 08:00 on one day to 09:00 on the next is 25 hours.
  expect(await ask('bea', 'addTimeEntry', { ...entry, start_at: '2025-03-02T08:00:00Z' })).toBe('400 TIME_TOO_LONG')
  expect(
    await ask('bea', 'addTimeEntry', { ...entry, start_at: '2998-12-31T12:00:00Z', end_at: '2999-01-01T00:00:00Z' }),
  ).toBe('400 TIME_NOT_OVER')

  // Others see the sum. The entries are for those who may see timesheets.
  expect(await ask('ada', 'getTimeEntries', { task_id })).toMatchObject({ isWhole: true, entries: [{ id: stored.id }] })
  // A second entry on the task, which Bea's answer leaves out. `isWhole` tells her that there may
  // be more.
  await ask('ada', 'addTimeEntry', entry)
  expect(await ask('bea', 'getTimeEntries', { task_id })).toMatchObject({
    isWhole: false,
    entries: [{ id: stored.id }],
  })
  // The record is closed to Bea even for her own entry, and the filter answers with an empty list,
  // not a refusal.
  expect(await call('bea', 'POST /entities/TimeEntry/filter', { query: { task_id } })).toEqual([])

  // Seeing an entry doesn't allow taking it back. The answer is false, not an error, and the entry
  // stays.
  expect(await ask('ada', 'removeTimeEntry', { entry_id: stored.id })).toEqual({ removed: false })
  expect(await ask('bea', 'removeTimeEntry', { entry_id: stored.id })).toEqual({ removed: true })
  expect(await loggedOn(task_id)).toBe(3600)
})

test('a fixed amount is shared by all hours on a task, whichever month is shown, and people see only what is theirs', async () => {
  const task_id = await add('offer')
  // Work starts at 08:00 UTC, so 2 hours end at 10:00. The padding turns 9 into 09, which a valid
  // time needs. `more` comes last and can name another person as the owner.
  const work = (person: string, day: string, hours: number, more = {}) => {
    const times = { start_at: `${day}T08:00:00Z`, end_at: `${day}T${String(8 + hours).padStart(2, '0')}:00:00Z` }
    return ask(person, 'addTimeEntry', { task_id, ...times, is_billable: true, note: '', ...more })
  }
  const pay = { task_id, hourly_rate: '50', fixed_amount: '1000', currency: 'EUR' }
  expect(await ask('bea', 'saveTaskPay', pay)).toBe('403 FORBIDDEN')
  expect(await ask('ada', 'saveTaskPay', { ...pay, fixed_amount: '-1' })).toBe('400 WRONG_INPUT')
  await ask('ada', 'saveTaskPay', pay)
  await work('bea', '2024-05-31', 1)
  await work('ada', '2024-06-03', 2)
  expect(await work('bea', '2024-06-04', 1, { user_email: 'ada@example.com' })).toBe('403 FORBIDDEN')
  expect(await work('ada', '2024-06-04', 1, { user_email: 'una@example.com' })).toBe('404 NOT_FOUND')
  const forBea = await work('ada', '2024-06-04', 1, { user_email: 'bea@example.com' })

  const may = { from: '2024-05-01', to: '2024-05-31', timeZone: 'UTC', offset: 0 }
  const june = { ...may, from: '2024-06-01', to: '2024-06-30' }
  const sheet = async (person: string, search: object) => {
    const { seconds, payouts, isWhole, tasks }: Timesheet = await ask(person, 'getTimesheet', search)
    return [seconds / 3600, payouts.map(({ amount }) => amount), isWhole, !!tasks[0]?.pay]
  }
  // Four hours are logged: Bea's 1 in May, then Ada's 2 and Bea's 1 in June. The fixed 1000 makes
  // 250 an hour and takes the place of the hourly rate, so May pays 250 and June 750.
  expect(await sheet('ada', may)).toEqual([1, ['250'], true, true])
  expect(await sheet('ada', june)).toEqual([3, ['750'], true, true])
  expect(await sheet('ada', { ...june, member: 'bea@example.com' })).toEqual([1, ['250'], true, true])
  // Bea asks for Ada's hours and gets her own one. She sees her payout, but not the pay set on the
  // task.
  expect(await sheet('bea', { ...june, member: 'ada@example.com' })).toEqual([1, ['250'], false, false])
  // Where it is already June, what was worked in the evening of May is part of that.
  expect(await sheet('bea', { ...june, timeZone: 'Pacific/Kiritimati' })).toEqual([1, ['250'], false, false])
  expect(await call('bea', 'GET /entities/TaskPay')).toEqual([])

  // Entries are paged with `after` instead of an offset, so it is taken out of the search.
  const { offset: _, ...month } = june
  const first: TimesheetEntries = await ask('ada', 'getTimesheetEntries', { ...month, limit: 1 })
  // Newest first, one to a page: Bea's hour of 4 June at 250, then Ada's two of 3 June at 500.
  const second: TimesheetEntries = await ask('ada', 'getTimesheetEntries', { ...month, limit: 1, after: first.next })
  expect([...first.entries, ...second.entries]).toMatchObject([
    { id: forBea.id, isRemovable: true, task: { title: 'offer' }, payout: { amount: '250', currency: 'EUR' } },
    { user_email: 'ada@example.com', payout: { amount: '500' } },
  ])
})

test('nobody learns from hours what a closed task is called, or what others do for themselves', async () => {
  await call('ada', 'POST /entities/Space', { id: 'board', name: 'Board', is_private: true })
  await call('ada', 'POST /entities/List', { id: 'secrets', name: 'Secrets', space_id: 'board' })
  await call('ada', 'POST /tasks/merger/edits', taskEdit({ title: 'Merger', list_id: 'secrets' }, 'create'))
  const personal = { title: 'Dentist', personal_list: true, is_private: true }
  await call('ada', 'POST /tasks/dentist/edits', taskEdit(personal, 'create'))
  const hour = { start_at: '2023-03-03T08:00:00Z', end_at: '2023-03-03T09:00:00Z', is_billable: false, note: '' }
  for (const task_id of ['merger', 'dentist'])
    expect(await ask('ada', 'addTimeEntry', { task_id, ...hour })).toMatchObject({ task_id })
  // From here on Bea sees the team's timesheets. Earlier tests count on her not seeing them, so
  // this has to come after them. The permissions the role had are listed again to keep them.
  await door.change({ account: 'ada', email: 'ada@example.com' }, async c => {
    const role = await c.systemIn('workspace').get('Role', 'workspace-user')
    const permissions = [...(role.permissions as string[]), 'view_team_timesheets']
    await c.systemIn('workspace').update('Role', role.id, { permissions })
  })
  const day = { from: '2023-03-03', to: '2023-03-03', timeZone: 'UTC', offset: 0 }
  expect((await ask('bea', 'getTimesheet', day)).tasks).toMatchObject([
    { seconds: 3600, task: { id: 'merger', isClosedToMe: true } },
  ])
  // Searches the answer as text, which also finds the title in fields the check above doesn't
  // name.
  expect(JSON.stringify(await ask('bea', 'getTimesheet', day))).not.toContain('Merger')
  expect((await ask('ada', 'getTimesheet', day)).seconds).toBe(7200)

  // The work is paid all the same, by whoever sees it.
  const pay = { hourly_rate: '20', fixed_amount: '0', currency: 'EUR' }
  // Both tasks are closed to Bea. The hours on this one are shared, so she may set its pay; those
  // on the other are Ada's personal ones.
  expect(await ask('bea', 'saveTaskPay', { task_id: 'merger', ...pay })).toMatchObject({ hourly_rate: '20' })
  expect(await ask('bea', 'saveTaskPay', { task_id: 'dentist', ...pay })).toMatch(/^40[34]/)
  await call('ada', 'DELETE /entities/Task/merger')
  await ask('bea', 'saveTaskPay', { task_id: 'merger', ...pay, hourly_rate: '30' })
  // `member` narrows the tasks, but not the people who can be chosen from.
  expect(await ask('bea', 'getTimesheet', { ...day, member: 'bea@example.com' })).toMatchObject({
    tasks: [],
    people: ['ada@example.com'],
  })
  // One hour at the new rate of 30: a fixed amount of 0 leaves the hourly rate in force.
  expect(await ask('bea', 'getTimesheet', day)).toMatchObject({ unpaid: 0, payouts: [{ amount: '30' }] })
})
