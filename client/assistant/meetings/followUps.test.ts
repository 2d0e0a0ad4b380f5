import { expect, test } from 'vitest'
import { followUpsOf, type FollowUpRow, rowsOf } from '#client/assistant/meetings/followUps.ts'

const row: FollowUpRow = {
  title: 'Order the sign',
  dueDate: '',
  assignees: '',
  listId: 'shop',
  isSelected: true,
  isMade: false,
}
const none = { text: ' ', channelId: '' }

test.for<[string, FollowUpRow[], typeof none, boolean]>([
  ['a task with its list', [row], none, true],
  ['a task without a list', [{ ...row, listId: '' }], none, false],
  ['a task without a title', [{ ...row, title: ' ' }], none, false],
  ['a message without a channel', [row], { text: 'Done', channelId: '' }, false],
  ['a message alone', [{ ...row, isSelected: false }], { text: 'Done', channelId: 'shop' }, true],
  ['nothing', [{ ...row, isSelected: false }], none, false],
])('the assistant can propose %s: %s', ([, rows, message, isComplete]) => {
  expect(!!followUpsOf(rows, message)).toBe(isComplete)
})

test('addresses are told apart by commas, also Persian ones', () => {
  const assignees = 'ada@example.com, bea@example.com، gil@example.com, '
  expect(followUpsOf([{ ...row, assignees }], none)?.tasks[0]?.assigneeEmails).toEqual([
    'ada@example.com',
    'bea@example.com',
    'gil@example.com',
  ])
  expect(rowsOf({ actionItems: [{ title: 'Paint', ownerEmail: 'Bea' }] })).toMatchObject([{ assignees: '' }])
})
