import { beforeEach, expect, test } from 'vitest'
import type { RecordOf } from '#common/core/records.ts'
import { feature } from '#server/core/feature.ts'
import tasks from '#server/tasks/feature.ts'
import { openTestDoor } from '#tests/door.ts'
import { taskEdit } from '#tests/taskEdit.ts'

const places = feature({}, f => {
  for (const kind of ['Space', 'List'] as const)
    f.record(kind, { fields: {} as never, parent: 'Workspace', read: 'VIEW', write: 'EDIT', isPlace: true })
})
const { call } = await openTestDoor([places, tasks])
await call('ada', 'POST /entities/Space', { id: 'studio', name: 'Studio' })
await call('ada', 'POST /entities/List', { id: 'plans', name: 'Plans', space_id: 'studio' })

const edit = (id: string, patch: object, operation?: 'create') =>
  call('ada', `POST /tasks/${id}/edits`, taskEdit(patch, operation))
const read = (id: string): Promise<RecordOf<'Task'>> => call('ada', `GET /entities/Task/${id}`)
const merge = async (task_id: string, target_id: string, person = 'ada') => {
  const answer = await call(person, 'POST /functions/mergeTasks', { task_id, target_id })
  return answer.data ?? answer
}

let round = 0
/** The ids of new tasks: of one with a subtask, and of another one. */
async function addTasks() {
  const [tent, pegs, camp] = ['tent', 'pegs', 'camp'].map(name => `${name}-${++round}`) as [string, string, string]
  await edit(tent, { title: 'Tent', description: 'For four', list_id: 'plans' }, 'create')
  await edit(pegs, { title: 'Pegs', parent_task_id: tent }, 'create')
  await edit(camp, { title: 'Camp', description: 'At the lake', list_id: 'plans' }, 'create')
  return { tent, pegs, camp }
}
let ids: Awaited<ReturnType<typeof addTasks>>
beforeEach(async () => {
  ids = await addTasks()
})

test('what a task says and what lies in it goes over to the other one', async () => {
  const { tent, pegs, camp } = ids
  expect(await merge(tent, camp)).toMatchObject({ description: 'At the lake\n---\nTent\nFor four' })
  expect(await read(tent)).toMatchObject({ is_archived: true })
  expect(await read(pegs)).toMatchObject({ is_archived: false, parent_task_id: camp })
})

test('what a colleague keeps private in a task goes along, and stays theirs', async () => {
  const { tent, camp } = ids
  const own = `surprise-${tent}`
  const surprise = { title: 'Surprise', parent_task_id: tent, is_private: true }
  await edit(own, surprise, 'create')
  expect(await call('bea', `GET /entities/Task/${own}`)).toBe('404 NOT_FOUND')
  await merge(tent, camp, 'bea')
  expect(await read(own)).toMatchObject({ is_archived: false, parent_task_id: camp })
  expect(await call('bea', `GET /entities/Task/${own}`)).toBe('404 NOT_FOUND')
})

test('a task goes neither into itself nor into what lies in it, and nothing has changed then', async () => {
  const { tent, pegs } = ids
  expect(await merge(tent, tent)).toMatch('400')
  expect(await merge(tent, pegs)).toMatch('400')
  expect(await read(tent)).toMatchObject({ is_archived: false })
})

test('nobody merges what they may only read, nor into a closed task', async () => {
  const { tent, camp } = ids
  await edit(camp, { allowed_user_emails: ['gil@example.com'] })
  await edit(tent, { allowed_user_emails: ['gil@example.com'] })
  expect(await merge(tent, camp, 'gil')).toMatch('403')
  await edit(camp, { status: 'closed' })
  expect(await merge(tent, camp)).toMatch('400')
  expect(await read(tent)).toMatchObject({ is_archived: false })
})

test('of two people who merge two tasks in both directions at once, one is refused: one task stays', async () => {
  const { tent, camp } = ids
  await Promise.all([merge(tent, camp), merge(camp, tent)])
  const tasks = await Promise.all([tent, camp].map(read))
  expect(tasks.filter(({ is_archived }) => !is_archived)).toHaveLength(1)
})
