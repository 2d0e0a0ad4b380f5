import { expect, test } from 'vitest'
import { classifyWorkHealth } from '#common/projects/workHealth.ts'

const today = '2025-06-10'
const late = { status: 'todo', due_date: '2025-06-09' }
const many = <Item>(count: number, item: Item) => Array.from({ length: count }, () => item)

type Project = Partial<Parameters<typeof classifyWorkHealth>[0]>

test.each<[string, Project, number, string]>([
  ['nothing at all', {}, 100, 'healthy'],
  ['five late tasks', { tasks: many(5, late) }, 80, 'healthy'],
  ['twenty late tasks', { tasks: many(20, late) }, 68, 'at-risk'],
  [
    'late tasks that are done, closed or put away',
    {
      tasks: [
        { ...late, is_completed: true },
        { ...late, is_closed: true },
        { ...late, is_archived: true },
      ],
    },
    100,
    'healthy',
  ],
  [
    'tasks that wait for others',
    { tasks: many(2, { status: 'todo', due_date: today, blocker_count: 1 }) },
    88,
    'healthy',
  ],
  ['eight tasks without a day', { tasks: many(8, { status: 'todo' }) }, 98, 'healthy'],
  [
    'a missed milestone, and one that was reached',
    {
      milestones: [
        { status: 'open', due_date: '2025-06-01' },
        { status: 'done', due_date: '2025-06-01' },
      ],
    },
    92,
    'healthy',
  ],
  [
    'risks',
    {
      risks: [
        { status: 'open', severity: 'critical' },
        { status: 'open', severity: 'low' },
      ],
    },
    94,
    'healthy',
  ],
  ['a budget that is used up', { budget: { allocated: 100, spent: 100 } }, 100, 'healthy'],
  ['a tenth more than the budget', { budget: { allocated: 100, spent: 110 } }, 90, 'healthy'],
  ['money spent without a budget', { budget: { allocated: 0, spent: 5 } }, 75, 'at-risk'],
  [
    'everything at once',
    { tasks: many(20, { ...late, status: 'blocked' }), risks: many(9, { status: 'open', severity: 'high' }) },
    24,
    'critical',
  ],
])('a project with %s', (_, project, score, status) => {
  expect(classifyWorkHealth({ ...project, today })).toMatchObject({ score, status })
})
