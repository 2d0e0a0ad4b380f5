import { expect, test } from 'vitest'
import type { RecordOf } from '#common/core/records.ts'
import spaces from '#server/spaces/feature.ts'
import tasks from '#server/tasks/feature.ts'
import time from '#server/time/feature.ts'
import workspaces from '#server/workspaces/feature.ts'
import { named, openTestDoor } from '#tests/door.ts'
import { taskEdit } from '#tests/taskEdit.ts'

const { call, door } = await openTestDoor([spaces, tasks, time, workspaces])
const ask = async (person: string, name: string, input: object, key?: string) => {
  const answer = await call(person, `POST /functions/${name}`, input, named(key))
  return answer.data ?? answer
}
await call('ada', 'POST /entities/List', { id: 'plans', name: 'Plans', space_id: 'studio' })
const add = async (id: string) => {
  await call('ada', `POST /tasks/${id}/edits`, taskEdit({ title: id, list_id: 'plans' }, 'create'))
  return id
}
const loggedOn = async (id: string) => (await call('ada', `GET /entities/Task/${id}`)).logged_seconds
const timersOf = (person: string) => call(person, 'POST /entities/RunningTimer/filter', {})
/** As if Bea had started so many seconds earlier. */
const wait = (seconds: number) =>
  door.change({ account: 'bea', email: 'bea@example.com' }, async c => {
    const own = c.systemIn('workspace')
    const [timer] = await own.list('RunningTimer')
    const start_at = new Date(Date.now() - seconds * 1000).toISOString()
    await own.update('RunningTimer', timer!.id, { start_at })
  })

test('one timer runs for each person, and what it has counted stands on the task', async () => {
  const [plan, build] = [await add('plan'), await add('build')]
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
  const stops = await Promise.all([1, 2].map(() => ask('bea', 'stopTimer', { workspace_id: 'workspace' })))
  expect(stops.flatMap(({ entry }) => entry ?? [])).toMatchObject([
    { task_id: build, duration_seconds: 60, user_email: 'bea@example.com', source: 'timer' },
  ])
  expect(await timersOf('bea')).toEqual([])
  expect(await ask('una', 'startTimer', { task_id: plan })).toMatch(/^40[34]/)

  // Nobody could stop the timer of somebody who is gone.
  await ask('bea', 'startTimer', { task_id: build })
  await wait(30)
  const setStatus = (status: 'active' | 'deactivated') =>
    door.change({ account: 'ada', email: 'ada@example.com' }, c =>
      c.systemIn('workspace').update('WorkspaceMembership', 'member-bea', { status }),
    )
  await setStatus('deactivated')
  await setStatus('active')
  expect([await timersOf('bea'), await loggedOn(build)]).toEqual([[], 90])
})

test('only whoever edits a task or is assigned to it counts time on it', async () => {
  const task_id = await add('fence')
  const grant = { entity_type: 'Task', entity_id: task_id, principal_type: 'USER', access_level: 'VIEW' }
  await call('ada', 'POST /entities/EntityAccess', { ...grant, principal_id: 'gil@example.com' })
  const hour = { start_at: '2025-03-03T08:00:00Z', end_at: '2025-03-03T09:00:00Z' }
  const entry = { task_id, ...hour, is_billable: true, note: '' }
  expect(await ask('gil', 'getTimeEntries', { task_id })).toEqual({ entries: [], isWhole: false })
  expect(await ask('gil', 'addTimeEntry', entry)).toBe('403 FORBIDDEN')
  expect(await ask('gil', 'startTimer', { task_id })).toBe('403 FORBIDDEN')
  await call('ada', `POST /tasks/${task_id}/edits`, taskEdit({ assignee_emails: ['gil@example.com'] }))
  expect(await ask('gil', 'addTimeEntry', entry)).toMatchObject({ user_email: 'gil@example.com' })
})

test('time is added by hand once, and taken back by whoever it belongs to', async () => {
  const task_id = await add('sketch')
  const hour = { start_at: '2025-03-03T08:00:00Z', end_at: '2025-03-03T09:00:00Z' }
  const entry = { task_id, ...hour, is_billable: true, note: 'Sketches' }
  const stored: RecordOf<'TimeEntry'> = await ask('bea', 'addTimeEntry', entry, 'once')
  expect((await ask('bea', 'addTimeEntry', entry, 'once')).id).toBe(stored.id)
  expect(await loggedOn(task_id)).toBe(3600)
  expect(await ask('bea', 'addTimeEntry', { ...entry, end_at: hour.start_at })).toBe('400 INVALID_TIME_RANGE')
  expect(await ask('bea', 'addTimeEntry', { ...entry, start_at: '2025-03-02T08:00:00Z' })).toBe('400 TIME_TOO_LONG')
  expect(
    await ask('bea', 'addTimeEntry', { ...entry, start_at: '2998-12-31T12:00:00Z', end_at: '2999-01-01T00:00:00Z' }),
  ).toBe('400 TIME_NOT_OVER')

  // Others see the sum. The entries are for those who may see timesheets.
  expect(await ask('ada', 'getTimeEntries', { task_id })).toMatchObject({ isWhole: true, entries: [{ id: stored.id }] })
  await ask('ada', 'addTimeEntry', entry)
  expect(await ask('bea', 'getTimeEntries', { task_id })).toMatchObject({
    isWhole: false,
    entries: [{ id: stored.id }],
  })
  expect(await call('bea', 'POST /entities/TimeEntry/filter', { query: { task_id } })).toEqual([])

  expect(await ask('ada', 'removeTimeEntry', { entry_id: stored.id })).toEqual({ removed: false })
  expect(await ask('bea', 'removeTimeEntry', { entry_id: stored.id })).toEqual({ removed: true })
  expect(await loggedOn(task_id)).toBe(3600)
})
