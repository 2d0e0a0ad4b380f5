import { expect, test } from 'vitest'
import { buildTodayGroups, type TodayFilter } from '#client/tasks/my-tasks/buildTodayGroups.ts'
import type { RecordOf } from '#common/core/records.ts'
import { DEFAULT_TASK_STATUSES, CLOSED_STATUS_COLOR } from '#common/tasks/statusWorkflow.ts'

const email = 'ada@example.com'
const closed = { value: 'closed', name: 'Closed', group: 'closed', color: CLOSED_STATUS_COLOR }

const tasks = [
  { id: 'late', due_date: '2026-12-23' },
  { id: 'late, done', due_date: '2026-12-23', status: 'done' },
  { id: 'now', due_date: '2026-12-24T23:30:00Z' },
  { id: 'now, done', due_date: '2026-12-24', status: 'done' },
  { id: 'soon', due_date: '2026-12-25' },
  { id: 'some day' },
  { id: 'nobody has it', assignee_emails: [] },
  { id: 'part of now', parent_task_id: 'now' },
  { id: 'part of that', parent_task_id: 'part of now' },
  { id: 'part of nothing here', parent_task_id: 'late, done' },
  { id: 'given away', due_date: '2026-12-25', assignee_emails: ['bea@example.com'] },
  { id: 'part of that for me', parent_task_id: 'given away' },
  { id: 'given away, done', status: 'done', created_by: 'Ada@example.com', assignee_emails: ['bea@example.com'] },
  { id: 'put away', due_date: '2026-12-24', status: 'closed' },
].map(task => ({ status: 'todo', created_by: email, assignee_emails: [email], ...task }) as unknown as RecordOf<'Task'>)

test.each<[filters: TodayFilter[], shown: object]>([
  [
    [],
    {
      today: ['now', 'now, done'],
      overdue: ['late'],
      unscheduled: ['some day', 'nobody has it', 'part of nothing here', 'part of that for me', 'given away, done'],
    },
  ],
  [
    ['todo'],
    {
      today: ['now'],
      overdue: ['late'],
      unscheduled: ['some day', 'nobody has it', 'part of nothing here', 'part of that for me'],
    },
  ],
  [['done'], { today: ['now, done'], overdue: [], next: [], unscheduled: ['given away, done'] }],
  [
    ['todo', 'delegated'],
    {
      today: ['now'],
      overdue: ['late'],
      unscheduled: ['some day', 'nobody has it', 'part of nothing here', 'part of that for me', 'given away, done'],
    },
  ],
])('shows of a day what somebody wants to see: %j', (filters, shown) => {
  const groups = buildTodayGroups(tasks, {
    filters,
    email,
    statusOf: ({ status }) => [...DEFAULT_TASK_STATUSES, closed].find(({ value }) => value === status)!,
    now: new Date('2026-12-24T12:00'),
  })
  const ids = Object.fromEntries(Object.entries(groups).map(([key, some]) => [key, some.map(({ id }) => id)]))
  expect(ids).toEqual({ next: ['soon', 'given away'], closed: ['put away'], ...shown })
})
