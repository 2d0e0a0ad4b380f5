import { expect, test } from 'vitest'
import home from '#server/home/feature.ts'
import spaces from '#server/spaces/feature.ts'
import tasks from '#server/tasks/feature.ts'
import { createTask } from '#server/tasks/shared/changeTask.ts'
import { openTestDoor } from '#tests/door.ts'

const { call, door } = await openTestDoor([home, spaces, tasks])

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
  })
  const count = async (person: string) =>
    (await call(person, 'POST /functions/getWorkOverview', { today: '2026-03-12' })).data
  expect(await count('bea')).toMatchObject({
    stats: { total: 2, overdue: 1, today: 1, next: 0, unscheduled: 0, completed: 1 },
    load: { tasks: 2, plannedMinutes: 120 },
    openTasks: { plans: 3 },
  })
  expect(await count('ada')).toMatchObject({ stats: { total: 5, completed: 1 }, openTasks: { plans: 4, secrets: 1 } })
})
