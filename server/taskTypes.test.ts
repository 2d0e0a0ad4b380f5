import { expect, test } from 'vitest'
import { findTaskType, taskTypeLabel } from '#common/tasks/types/taskTypes.ts'
import chat from '#server/chat/feature.ts'
import roles from '#server/roles/feature.ts'
import tasks from '#server/tasks/feature.ts'
import types from '#server/tasks/types/feature.ts'
import workspaces from '#server/workspaces/feature.ts'
import { openTestDoor } from '#tests/door.ts'

const { call } = await openTestDoor([chat, roles, tasks, types, workspaces])

async function ask(person: string, name: string, input: object) {
  const answer = await call(person, `POST /functions/${name}`, input)
  return answer.data ?? answer
}
const read = (person = 'ada') => call(person, 'GET /entities/TaskType')

test('a type is there once, and tasks follow it when it is renamed', async () => {
  const bug = await ask('ada', 'addTaskType', { name: ' Bug ' })
  expect(bug).toMatchObject({ name: 'Bug', value: 'Bug', icon: 'CheckSquare', category: 'General', is_default: false })
  for (const name of ['bug', 'BUG ', 'form_response'])
    expect(await ask('ada', 'addTaskType', { name })).toBe('409 TASK_TYPE_EXISTS')

  await ask('ada', 'updateTaskType', { type_id: bug.id, name: 'Defect', base: bug.record_revision })
  expect(taskTypeLabel('Bug', 'en', await read('gil'))).toBe('Defect')
  // Whoever needs the old name again gets a type of its own.
  const next = await ask('ada', 'addTaskType', { name: 'Bug' })
  expect(findTaskType(await read(), 'Bug')).toMatchObject({ id: bug.id })
  expect(taskTypeLabel(next.value, 'tr', await read())).toBe('Hata')
  expect(await ask('ada', 'updateTaskType', { type_id: next.id, name: 'defect' })).toBe('409 TASK_TYPE_EXISTS')

  await ask('ada', 'deleteTaskType', { type_id: bug.id })
  expect(taskTypeLabel('Bug', 'fa', [])).toBe('باگ')
})

test('only those who run the workspace change its types, and two of them stay', async () => {
  const [milestone] = (await read()).filter(({ value }: { value: string }) => value === 'milestone')
  expect(await ask('ada', 'deleteTaskType', { type_id: milestone.id })).toBe('400 WRONG_INPUT')
  for (const person of ['bea', 'gil'])
    expect([
      await ask(person, 'addTaskType', { name: 'Idea' }),
      await ask(person, 'updateTaskType', { type_id: milestone.id, name: 'Idea' }),
      await ask(person, 'deleteTaskType', { type_id: milestone.id }),
    ]).toEqual(['403 FORBIDDEN', '403 FORBIDDEN', '403 FORBIDDEN'])
})

test('a new workspace has seven types', async () => {
  const { id } = await call('una', 'POST /workspaces', { name: 'Own' })
  const types = await call('una', 'GET /entities/TaskType', undefined, { 'x-workspace-id': id })
  expect(types.map(({ name }: { name: string }) => name).toSorted()).toEqual([
    'Account',
    'Asset',
    'Document',
    'Form Response',
    'Meeting Note',
    'Milestone',
    'Task',
  ])
})
