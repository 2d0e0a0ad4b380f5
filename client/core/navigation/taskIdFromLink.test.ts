import { expect, test } from 'vitest'
import { resolveTaskLink, taskIdFromLink } from '#client/core/navigation/taskIdFromLink.ts'

const here = 'https://ririda.example'
test.each([
  ['https://anywhere.example/TaskPermalink/?id=1&taskId=2', '2'],
  [`${here}/TaskPermalink?task_id=`, ''],
  [`  ${here}/ABC-12  `, 'ABC-12'],
  ['/ABC-12', 'ABC-12'],
  [`${here}/abc-12`, ''],
  ['https://anywhere.example/ABC-12', ''],
  ['https://ada@ririda.example/ABC-12', ''],
  [`see ${here}/ABC-12`, ''],
  ['javascript:alert(1)', ''],
  ['', ''],
])('%j leads to the task %j', (link, id) => {
  expect(taskIdFromLink(link, here)).toBe(id)
})

test('a task of another workspace stays a link', async () => {
  const load = async (id: string) => ({ id, title: 'Plan', workspace_id: 'here' })
  const link = '/TaskPermalink?task_id=7'
  expect(await resolveTaskLink(link, load, 'here')).toMatchObject({ id: '7' })
  expect(await resolveTaskLink(link, load, 'elsewhere')).toBeNull()
})
