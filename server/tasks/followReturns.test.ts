import { expect, test } from 'vitest'
import { type Feature, feature } from '#server/core/feature.ts'
import { followReturns } from '#server/core/records/followReturns.ts'
import { openTestDoor } from '#tests/door.ts'
import { taskEdit } from '#tests/taskEdit.ts'

const features = import.meta.glob<Feature>('/server/{spaces,tasks}/feature.ts', { import: 'default', eager: true })
const heard: string[][] = []
const listener = feature({}, f => followReturns(f, tasks => heard.push(tasks)))
const { call } = await openTestDoor([...Object.values(features), listener, listener])

test('the tasks of a place that is back from Deleted items are read once for all who hear of them', async () => {
  for (const place of ['plans', 'wishes']) {
    await call('ada', 'POST /entities/List', { id: place, name: place, space_id: 'studio' })
    await call('ada', `POST /tasks/task-of-${place}/edits`, taskEdit({ title: place, list_id: place }, 'create'))
    await call('ada', `DELETE /entities/List/${place}`)
  }
  for (const { id } of await call('ada', 'GET /entities/TrashItem?sort=title'))
    await call('ada', `POST /entities/TrashItem/${id}/restore`)
  expect(heard).toEqual([['task-of-plans'], ['task-of-plans'], ['task-of-wishes'], ['task-of-wishes']])
  expect(heard[1]).toBe(heard[0])
})
