import { expect, test } from 'vitest'
import { activityFilterKind } from '#client/tasks/activity/activityFilterKind.ts'
import { type Change, type Comment, tellStory } from '#client/tasks/activity/timeline.ts'
import { describeChange } from '#common/tasks/activity/describeChange.ts'

const at = (minutes: number) => new Date(Date.UTC(2026, 4, 1, 23, minutes)).toISOString()
const comment = (minutes: number, created_by = 'ada') =>
  ({
    id: `c${minutes}`,
    client_request_id: `c${minutes}`,
    created_by,
    created_date: at(minutes),
    body_rich: 'Yes',
  }) as Comment
const change = (minutes: number, user_email = 'ada', field = 'status') =>
  ({ id: `a${minutes}`, user_email, field, created_date: at(minutes) }) as Change
const story = (comments: Comment[], changes: Change[], hasMore = false) =>
  tellStory({ records: comments.toReversed(), hasMore }, { records: changes.toReversed(), hasMore: false }, day =>
    day.slice(0, 10),
  ).map(block => {
    const items = 'comments' in block ? block.comments : block.changes
    return `${block.day ? 'day ' : ''}${items.map(({ id }) => id).join(' ')}`
  })

test.each<[string, string[], ReturnType<typeof story>]>([
  [
    'what one person says without a break stands together',
    story([comment(0), comment(2), comment(4), comment(10), comment(11, 'bea')], []),
    ['day c0 c2 c4', 'c10', 'c11'],
  ],
  ['a day begins where it does for the person', story([comment(58), comment(61)], []), ['day c58', 'day c61']],
  [
    'changes stand between comments',
    story([comment(2)], [change(0), change(1), change(3), change(4, 'bea'), change(4, 'bea', 'guest_emails')]),
    ['day a0 a1', 'c2', 'a3', 'a4'],
  ],
  ['what may have gaps is not told yet', story([comment(5)], [change(0), change(6)], true), ['day c5', 'a6']],
])('%s', (_, told, expected) => expect(told).toEqual(expected))

test.each([
  ['status', 'todo', 'ready', 'changed the status from To Do to Ready to ship'],
  ['due_date', null, '2026-12-24', 'set the due date to 24 Dec 2026'],
  ['priority', 'high', null, 'cleared the priority'],
  ['time_estimate_minutes', 60, 90, 'changed the time estimate from 1 hour to 1 hour 30 minutes'],
  ['progress_percent', null, 50, 'set the progress to 50%'],
  ['assignee_emails', [], ['bea@example.com'], 'assigned this task to Bea'],
  ['allowed_user_emails', ['ada@example.com'], ['ada@example.com', 'bea@example.com'], 'shared this task with Bea'],
  ['list_id', 'a', 'garden', 'moved this task to Garden'],
  ['sprint_id', 'a', 'may', 'planned this task for May'],
  [
    'shape',
    [
      { title: 'Call', done: true },
      { title: 'Mail', done: false },
    ],
    {},
    'changed the shape from Call (completed), Mail (open) to none',
  ],
])('%s from %j to %j', (field, from, to, text) => {
  const entry = { action: 'task.updated', task_id: '', user_email: '', task_revision: '', field, from, to } as const
  const around = {
    language: 'en',
    statuses: [
      { value: 'todo', label: 'To Do' },
      { value: 'ready', label: 'Ready to ship' },
    ],
    nameOf: (email: string) => (email.startsWith('bea') ? 'Bea' : email),
    listNameOf: () => 'Garden',
    sprintNameOf: () => 'May',
  } as const
  expect(describeChange(entry, around)).toBe(text)
})

test.each([
  ['status', 'status'],
  ['assignee_emails', 'people'],
  ['due_date', 'dates'],
  ['attachments', 'attachments'],
  ['title', 'updates'],
])('a change of %s is found under %s', (field, kind) => {
  expect(activityFilterKind(field)).toBe(kind)
})
