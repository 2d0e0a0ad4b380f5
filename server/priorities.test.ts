import { expect, test } from 'vitest'
import type { TaskPriority } from '#common/tasks/priorities.ts'
import spaces from '#server/spaces/feature.ts'
import tasks from '#server/tasks/feature.ts'
import views from '#server/tasks/views/feature.ts'
import workflows from '#server/workflows/feature.ts'
import { openTestDoor } from '#tests/door.ts'
import { taskEdit } from '#tests/taskEdit.ts'

const { call } = await openTestDoor([spaces, tasks, views, workflows])
const list = await call('ada', 'POST /entities/List', { name: 'Camping', space_id: 'studio' })
const blocker: TaskPriority = { value: 'flag-1', name: 'Blocker', color: '#ef4444', level: 'urgent' }
const low: TaskPriority = { value: 'low', name: '', color: '#64748b', level: 'low' }

const change = (person: string, scope: [type: string, id: string], input: object) =>
  call(person, 'POST /functions/updateTaskPriorityWorkflow', {
    scope_type: scope[0],
    scope_id: scope[1],
    mode: 'custom',
    expected_version: null,
    ...input,
  })
const versionOf = async (scope_id: string) =>
  (await call('ada', 'GET /entities/PriorityWorkflow')).find((each: { scope_id: string }) => each.scope_id === scope_id)
    .record_revision

test('tasks follow when their place loses a priority, and those of other places keep it', async () => {
  const ofSpace = ['space', 'studio'] as [string, string]
  const ofList = ['list', list.id] as [string, string]
  // Bea edits the tasks of the list, and manages no lists.
  for (const place of [ofSpace, ofList]) {
    expect(await change('bea', place, { priorities: [blocker, low] })).toBe('403 FORBIDDEN')
    await change('ada', place, { priorities: [blocker, low] })
  }
  for (const id of ['tent', 'rope'])
    await call(
      'ada',
      `POST /tasks/${id}/edits`,
      taskEdit({ title: id, list_id: list.id, priority: 'flag-1' }, 'create'),
    )

  expect(
    (await change('ada', ofSpace, { priorities: [low], expected_version: await versionOf('studio') })).data,
  ).toEqual({ affected_task_count: 0 })
  // The list would go by the space again, which has no blockers any more.
  const inherit = { mode: 'inherit', priorities: [low], expected_version: await versionOf(list.id) }
  expect(await change('ada', ofList, inherit)).toBe('409 TASK_PRIORITY_IN_USE')
  expect(await change('ada', ofList, { ...inherit, expected_version: null })).toBe('409 STALE')
  expect(await change('ada', ofList, { ...inherit, replacements: { 'flag-1': 'high' } })).toMatch('409')
  expect((await change('ada', ofList, { ...inherit, replacements: { 'flag-1': 'low' } })).data).toEqual({
    affected_task_count: 2,
  })
  expect(await call('ada', 'GET /entities/Task/tent')).toMatchObject({ priority: 'low' })
})

test('the priorities of a personal list are those of its owner alone', async () => {
  const own = ['personal', 'personal-list'] as [string, string]
  expect((await change('bea', own, { priorities: [blocker, low] })).data).toEqual({ affected_task_count: 0 })
  await change('ada', own, { priorities: [low] })
  const seenBy = async (person: string) =>
    (await call(person, 'GET /entities/PriorityWorkflow'))
      .filter(({ scope_type }: { scope_type: string }) => scope_type === 'personal')
      .map(({ priorities }: { priorities: unknown[] }) => priorities.length)
  expect([await seenBy('ada'), await seenBy('bea'), await seenBy('gil')]).toEqual([[1], [2], []])

  const errand = { title: 'Stamps', personal_list: true, priority: 'flag-1' }
  await call('bea', 'POST /tasks/stamps/edits', taskEdit(errand, 'create'))
  const [{ record_revision: expected_version }] = (await call('bea', 'GET /entities/PriorityWorkflow')).filter(
    ({ scope_type }: { scope_type: string }) => scope_type === 'personal',
  )
  const less = { priorities: [low], expected_version }
  expect(await change('bea', own, less)).toBe('409 TASK_PRIORITY_IN_USE')
  await change('bea', own, { ...less, replacements: { 'flag-1': 'low' } })
  expect(await call('bea', 'GET /entities/Task/stamps')).toMatchObject({ priority: 'low' })
})

test('a task that moves gets the priority that is as important, if its new place does not have its own', async () => {
  const space = await call('ada', 'POST /entities/Space', { name: 'Harbor' })
  const harbor = await call('ada', 'POST /entities/List', { name: 'Boats', space_id: space.id })
  await change('ada', ['list', list.id], { priorities: [blocker, low] })
  await call(
    'ada',
    'POST /tasks/boat/edits',
    taskEdit({ title: 'Boat', list_id: list.id, priority: 'flag-1' }, 'create'),
  )
  await call('ada', 'POST /tasks/boat/edits', taskEdit({ list_id: harbor.id }))
  expect(await call('ada', 'GET /entities/Task/boat')).toMatchObject({ list_id: harbor.id, priority: 'urgent' })
  // The same if somebody chooses the priority of a new task first, and then its list.
  const oar = { title: 'Oar', list_id: harbor.id, priority: 'flag-1' }
  await call('ada', 'POST /tasks/oar/edits', taskEdit(oar, 'create'))
  expect(await call('ada', 'GET /entities/Task/oar')).toMatchObject({ priority: 'urgent' })
})
