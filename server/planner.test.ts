import { expect, test } from 'vitest'
import fields from '#server/fields/feature.ts'
import spaces from '#server/spaces/feature.ts'
import tasks from '#server/tasks/feature.ts'
import planner from '#server/tasks/planner/feature.ts'
import workflows from '#server/workflows/feature.ts'
import { openTestDoor } from '#tests/door.ts'
import { taskEdit } from '#tests/taskEdit.ts'

const { call } = await openTestDoor([fields, planner, spaces, tasks, workflows])

const wednesday = '2026-03-11'

test('a day has one plan for each person, however many devices begin it', async () => {
  const plan = (person: string, task_id: string, is_planned = true) =>
    call(person, 'POST /functions/toggleTaskInDailyPlan', { plan_date: wednesday, task_id, is_planned })
  await Promise.all([plan('bea', 'tent'), plan('bea', 'rope')])
  await plan('bea', 'rope') // a second click that came late
  await plan('bea', 'map')
  await plan('bea', 'tent', false)
  await plan('ada', 'lamp')
  expect(await call('bea', 'GET /entities/DailyPlan')).toMatchObject([
    { plan_date: wednesday, task_ids: ['rope', 'map'] },
  ])
  expect(await call('ada', 'GET /entities/DailyPlan')).toMatchObject([{ task_ids: ['lamp'] }])
})

test('a routine makes one task for each of its days, which only its owner sees', async () => {
  const draft = { title: 'Water the plants', cadence: 'weekly', weekday: 3, priority: 'high', active: true }
  const { id: routine_id } = await call('bea', 'POST /entities/PersonalRoutine', draft)
  const make = (day: string, person = 'bea') => call(person, 'POST /functions/materializeRoutine', { routine_id, day })
  const tasksOf = (person: string) => call(person, 'GET /entities/Task')

  expect(await make(wednesday, 'ada')).toBe('404 NOT_FOUND')
  await Promise.all([make(wednesday), make(wednesday), make('2026-03-12')])
  const [task, ...others] = await tasksOf('bea')
  expect(task).toMatchObject({
    title: 'Water the plants',
    priority: 'high',
    due_date: wednesday,
    personal_list: true,
    personal_list_owner_email: 'bea@example.com',
  })
  expect(others).toEqual([])
  expect(await tasksOf('ada')).toEqual([])

  // Whoever deletes the task of a day has no use for another one.
  await call('bea', `POST /tasks/${task.id}/edits`, taskEdit({}, 'delete'))
  await make(wednesday)
  expect(await tasksOf('bea')).toEqual([])

  await call('bea', `PATCH /entities/PersonalRoutine/${routine_id}`, { active: false })
  await make('2026-03-18')
  expect(await tasksOf('bea')).toEqual([])
})
