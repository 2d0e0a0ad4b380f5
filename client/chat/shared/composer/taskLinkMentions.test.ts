import { expect, test } from 'vitest'
import { detectMentionTrigger, resolveTaskLink, taskIdFromLink } from '#client/chat/shared/composer/taskLinkMentions.ts'

test.each<[string, string | null]>([
  ['Ask @a', '@ people "a" 4-6'],
  ['@@fix', '@@ tasks "fix" 0-5'],
  ['see\n@@@@', '@@@@ whiteboards "" 4-8'],
  ['in @/de', '@/ locations "de" 3-7'],
  ['#عم', '# channels "عم" 0-3'],
  ['ada@example', null],
  ['a @@@@@', null],
  ['C#', null],
  ['@Ada and', null],
])('%j offers %j', (text, expected) => {
  const found = detectMentionTrigger(text)
  expect(found && `${found.trigger} ${found.type} "${found.query}" ${found.start}-${found.end}`).toBe(expected)
})

test('only what stands before the caret is being typed', () => {
  expect(detectMentionTrigger('@Ada Lovelace', 3)?.query).toBe('Ad')
})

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
