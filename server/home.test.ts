import { expect, test } from 'vitest'
import type { Writes } from '#server/core/feature.ts'
import home from '#server/home/feature.ts'
import sharedWork from '#server/interactions/work/feature.ts'
import spaces from '#server/spaces/feature.ts'
import tasks from '#server/tasks/feature.ts'
import { createTask } from '#server/tasks/shared/changeTask.ts'
import workflows from '#server/workflows/feature.ts'
import { openTestDoor } from '#tests/door.ts'

const { call, door } = await openTestDoor([home, sharedWork, spaces, tasks, workflows])

test('work is counted for each person, and what is done, put away or hidden from them is not open', async () => {
  await door.change({ account: 'ada', email: 'ada@example.com' }, async c => {
    const inside = c.systemIn('workspace')
    await inside.create('List', { id: 'plans', name: 'Plans', space_id: 'studio' })
    await inside.create('List', { id: 'secrets', name: 'Secrets', space_id: 'studio', is_private: true })
    const add = (list_id: string, fields = {}) =>
      createTask({ ...c, ...inside, asSystem: inside }, { title: 'Task', list_id, ...fields })
    const mine = { assignee_emails: ['bea@example.com'] }
    await add('plans', { ...mine, due_date: '2026-03-11', time_estimate_minutes: 90 })
    await add('plans', { ...mine, due_date: '2026-03-12' })
    await add('plans', { ...mine, status: 'done' })
    await add('plans', { ...mine, is_archived: true })
    await add('plans', { is_private: true })
    await add('plans')
    await add('secrets')
    await add('secrets', { assignee_emails: ['ada@example.com'] }) // which she has made, too
  })
  const count = async (person: string) =>
    (await call(person, 'POST /functions/getWorkOverview', { today: '2026-03-12' })).data
  expect(await count('bea')).toMatchObject({
    stats: { total: 2, overdue: 1, today: 1, next: 0, unscheduled: 0, completed: 1 },
    assigned: 2,
    load: { tasks: 2, plannedMinutes: 120 },
    openTasks: { plans: 3 },
  })
  expect(await count('ada')).toMatchObject({
    stats: { total: 6, completed: 1 },
    assigned: 1,
    load: { tasks: 0 }, // what she has made for Bea is not hers to do
    openTasks: { plans: 4, secrets: 2 },
  })
  await call('ada', 'PATCH /entities/List/plans', { is_archived: true })
  expect(await count('bea')).toMatchObject({ stats: { total: 0, overdue: 0, completed: 1 }, load: { tasks: 0 } })
})

test('the number of open tasks is right at once after every change, for everybody who may see them', async () => {
  const open = async (person: string) => {
    const { openTasks } = (await call(person, 'POST /functions/getWorkOverview', { today: '2026-03-12' })).data
    return [openTasks.here ?? 0, openTasks.there ?? 0]
  }
  const ada = { account: 'ada', email: 'ada@example.com' }
  const inside = <Result>(work: (c: Writes) => Promise<Result>) => door.change(ada, c => work(c.systemIn('workspace')))
  const add = (id: string, fields: object) => inside(c => c.create('Task', { id, title: id, ...fields }))
  const steps: [what: string, work: () => Promise<unknown>, bea: number[], gil: number[]][] = [
    [
      'two lists',
      () => inside(c => c.create('List', { id: 'here', name: 'Here', space_id: 'studio' })),
      [0, 0],
      [0, 0],
    ],
    ['', () => inside(c => c.create('List', { id: 'there', name: 'There', space_id: 'studio' })), [0, 0], [0, 0]],
    ['a task', () => add('one', { list_id: 'here' }), [1, 0], [0, 0]],
    ['another', () => add('two', { list_id: 'here', guest_emails: ['gil@example.com'] }), [2, 0], [1, 0]],
    ['one in it', () => add('three', { list_id: 'here', parent_task_id: 'two' }), [2, 0], [1, 0]],
    ['it moves', () => inside(c => c.update('Task', 'two', { list_id: 'there' })), [1, 1], [0, 1]],
    ['done', () => inside(c => c.update('Task', 'one', { is_completed: true })), [0, 1], [0, 1]],
    ['hidden', () => inside(c => c.update('List', 'there', { is_private: true })), [0, 0], [0, 1]],
    ['deleted', () => inside(c => c.remove('List', 'there')), [0, 0], [0, 0]],
    ['back', () => inside(async c => c.restore((await c.list('TrashItem'))[0]!.id)), [0, 0], [0, 1]],
  ]
  for (const [what, work, bea, gil] of steps) {
    await work()
    expect([what, await open('bea'), await open('gil')]).toEqual([what, bea, gil])
  }
})
