import { expect, test } from 'vitest'
import comments from '#server/comments/feature.ts'
import roles from '#server/roles/feature.ts'
import sharing from '#server/sharing/feature.ts'
import spaces from '#server/spaces/feature.ts'
import tasks from '#server/tasks/feature.ts'
import insight from '#server/tasks/insight/feature.ts'
import views from '#server/tasks/views/feature.ts'
import workspaces from '#server/workspaces/feature.ts'
import { openTestDoor } from '#tests/door.ts'
import { taskEdit } from '#tests/taskEdit.ts'

const { call } = await openTestDoor([comments, insight, roles, sharing, spaces, tasks, views, workspaces])
const ask = async (person: string, name: string, input: object) => {
  const answer = await call(person, `POST /functions/${name}`, input)
  return answer.data ?? answer
}
const { id: list_id } = await call('ada', 'POST /entities/List', { name: 'Shop', space_id: 'studio' })
const write = async (id: string, patch: object, operation: 'create' | 'update' = 'create') =>
  (
    await call(
      'ada',
      `POST /tasks/${id}/edits`,
      taskEdit({ ...(operation === 'create' && { list_id }), ...patch }, operation),
    )
  ).task

const bea = ['bea@example.com']
const work = { due_date: '2026-01-06', time_estimate_minutes: 90 }
await write('task-open', { title: 'Open', assignee_emails: bea, ...work })
await write('task-closed', { title: 'Closed', assignee_emails: bea, ...work, status: 'closed' })
await write('task-done', { title: 'Done', assignee_emails: bea, ...work, status: 'done' })
await write('task-secret', { title: 'Secret', assignee_emails: ['ada@example.com'], ...work, is_private: true })
await write('task-urgent', { title: 'Urgent', assignee_emails: bea, ...work, priority: 'urgent' })

const { view } = await ask('ada', 'createView', {
  workspace_id: 'workspace',
  scope_type: 'LIST',
  scope_id: list_id,
  type: 'WORKLOAD',
  name: 'Load',
  config_json: { filters: [{ field: 'priority', op: 'NOT_IN', value: 'urgent' }] },
})

test('a workload view counts the tasks that fit it and that the person may open', async () => {
  const load = async (person: string, with_closed: boolean) => {
    const input = { view_id: view.id, from: '2026-01-05', to: '2026-01-09', with_closed }
    const { users } = await ask(person, 'getWorkloadReport', input)
    return users.map(({ email, tasks }: { email: string; tasks: { title: string; allocatedSec: number }[] }) => [
      email,
      ...tasks.map(({ title, allocatedSec }) => `${title} ${allocatedSec}`),
    ])
  }
  expect(await load('ada', false)).toEqual([
    ['ada@example.com', 'Secret 5400'],
    ['bea@example.com', 'Open 5400'],
  ])
  expect(await load('bea', true)).toEqual([['bea@example.com', 'Done 5400', 'Closed 5400', 'Open 5400']])
})

test('an activity view tells what was done and said last, of the same tasks', async () => {
  await write('task-open', { title: 'Opened' }, 'update')
  await ask('bea', 'createComment', { client_request_id: 'one', task_id: 'task-open', body_rich: 'Nearly there' })
  const feed = async (person: string, limit = 50) =>
    (await ask(person, 'getActivityFeed', { view_id: view.id, limit })).items
  const [said, renamed] = await feed('bea')
  expect(said).toMatchObject({ comment: { text: 'Nearly there' }, actor: 'bea@example.com', task: { title: 'Opened' } })
  expect(renamed).toMatchObject({ changes: [{ field: 'title', to: 'Opened' }], actor: 'ada@example.com' })
  const titles = async (person: string) =>
    new Set((await feed(person)).map(({ task }: { task: { title: string } }) => task.title))
  expect([await titles('ada'), await titles('bea')]).toEqual([
    new Set(['Opened', 'Secret', 'Closed', 'Done']),
    new Set(['Opened', 'Closed', 'Done']),
  ])
  expect(await feed('bea', 1)).toHaveLength(1)
})

test('a map finds the tasks whose coordinates are known', async () => {
  const place = async (address?: string) =>
    (await write('task-open', { location: address ? { address } : null }, 'update')).is_on_map ?? null
  expect([await place('35.7, 51.4'), await place('Baker Street'), await place('geo:1,2'), await place()]).toEqual([
    true,
    null,
    true,
    null,
  ])
})
