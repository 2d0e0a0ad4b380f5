import { expect, test } from 'vitest'
import { estimateDayLoad, focusScore, rankFocusTasks } from '#common/tasks/focus.ts'
import { DEFAULT_TASK_PRIORITY_FLAGS } from '#common/tasks/priorities.ts'

const today = '2026-03-12'
const blocker = { value: 'flag-blocker', name: 'Blocker', color: '#ff0000', level: 'urgent' } as const
const priorities = [blocker, ...DEFAULT_TASK_PRIORITY_FLAGS]

test.each([
  ['ten days late', { due_date: '2026-03-02' }, 72],
  ['a day late', { due_date: '2026-03-11' }, 51],
  ['today, with a time', { due_date: '2026-03-12T09:00:00Z', priority: 'urgent' }, 70],
  ['as important as that, by a priority that people have added', { due_date: today, priority: 'flag-blocker' }, 70],
  ['tomorrow', { due_date: '2026-03-13' }, 30],
  ['in three days', { due_date: '2026-03-15' }, 20],
  ['in a week', { due_date: '2026-03-19' }, 12],
  ['whenever, of little importance', { priority: 'low' }, 1],
  ['stuck and four weeks old', { status: 'On hold', created_date: '2026-02-12T00:00:00Z' }, 26],
  ['done', { is_completed: true, due_date: '2026-03-02' }, -1000],
  ['put away', { is_archived: true }, -1000],
])('a task that is %s', (_, task, score) => {
  expect(focusScore({ title: 'Task', ...task }, today, priorities)).toBe(score)
})

test('equally pressing tasks follow by day, then by name', () => {
  const tasks = [
    { title: 'B' },
    { title: 'A' },
    { title: 'Later', due_date: '2026-04-02' },
    { title: 'Sooner', due_date: '2026-04-01' },
    { title: 'Done', status: 'done' },
  ]
  expect(rankFocusTasks(tasks, priorities, { today, limit: 3 }).map(({ title }) => title)).toEqual([
    'Sooner',
    'Later',
    'A',
  ])
})

test('a day holds what is due by its end', () => {
  const due = (due_date: string | null, time_estimate_minutes?: number, priority = '') => ({
    title: 'Task',
    due_date,
    time_estimate_minutes,
    priority,
  })
  const tasks = [due('2026-03-12', 2000), due('2026-03-01', 0, 'High'), due('2026-03-13'), due(null), due(today, 0.4)]
  expect(estimateDayLoad(tasks, priorities, { today })).toMatchObject({
    tasks: 3,
    plannedMinutes: 1500,
    level: 'critical',
  })
  const levels = [360, 480, 600, 601].map(
    minutes => estimateDayLoad([due(today, minutes)], priorities, { today }).level,
  )
  expect(levels).toEqual(['healthy', 'busy', 'warning', 'critical'])
  expect(estimateDayLoad([], priorities, { capacityMinutes: 10 })).toMatchObject({
    capacityMinutes: 30,
    utilization: 0,
  })
})
