/*
 * Checks the plain functions behind the chart, without rendering anything: the periods of two
 * calendars, the place of a bar within a period, the ticks of a longer time and the order of rows.
 * The expected values are written out by hand, so a changed rule shows up as a changed day,
 * percentage or row.
 */
import { expect, test } from 'vitest'
import { ganttTaskDates } from '#client/tasks/views/gantt/ganttDates.ts'
import {
  ganttBarGeometry,
  ganttPeriod,
  ganttRangeTicks,
  type GanttScale,
  ganttShiftPeriod,
} from '#client/tasks/views/gantt/ganttPeriod.ts'
import { buildGanttRows } from '#client/tasks/views/gantt/ganttRows.ts'
import { createCalendarPeriods } from '#common/calendar/calendarPeriods.ts'
import type { RecordOf } from '#common/core/records.ts'

/**
 * Weeks run from Monday to Sunday in the first and from Saturday to Friday in the second, and
 * months begin on different days.
 */
const calendars = {
  gregorian: createCalendarPeriods('en', 'gregorian'),
  persian: createCalendarPeriods('fa', 'jalali'),
}

// The last case: 2026-04-04 lies in the first Persian month, so no month is gone from the quarter.
// It starts on 2026-03-21, and three months of 31 days end on 2026-06-21.
test.each<[keyof typeof calendars, GanttScale, string, { now: string; next: string; before: string }]>([
  ['gregorian', 'week', '2025-12-28', { now: '2025-12-22 2025-12-28', next: '2025-12-29', before: '2025-12-15' }],
  ['gregorian', 'month', '2026-01-31', { now: '2026-01-01 2026-01-31', next: '2026-02-01', before: '2025-12-01' }],
  ['gregorian', 'quarter', '2026-04-17', { now: '2026-04-01 2026-06-30', next: '2026-07-01', before: '2026-01-01' }],
  ['persian', 'week', '2025-12-26', { now: '2025-12-20 2025-12-26', next: '2025-12-27', before: '2025-12-13' }],
  ['persian', 'month', '2026-04-04', { now: '2026-03-21 2026-04-20', next: '2026-04-21', before: '2026-02-20' }],
  ['persian', 'quarter', '2026-04-04', { now: '2026-03-21 2026-06-21', next: '2026-06-22', before: '2025-12-22' }],
])('the %s %s around %s', (name, scale, day, { now, next, before }) => {
  const calendar = calendars[name]
  const { start, end } = ganttPeriod(day, scale, calendar)
  expect(`${start} ${end}`).toBe(now)
  expect(ganttShiftPeriod(day, scale, 1, calendar)).toBe(next)
  // Going back takes the day before the start and looks up its period, so the result is a first
  // day even where the periods differ in length.
  expect(ganttShiftPeriod(day, scale, -1, calendar)).toBe(before)
})

const june = { start: '2026-06-01', end: '2026-06-30' }
/**
 * One day of June in percent of the period, about 3.333.
 */
const third = 100 / 30
/**
 * Floating point results can differ in their last digits depending on the order of the operations,
 * and toEqual compares exactly.
 */
const round = <Bar extends { left: number; width: number }>({ left, width, ...bar }: Bar) => ({
  ...bar,
  left: left.toFixed(3),
  width: width.toFixed(3),
})

// From the 5th to the 9th, 4 days lie before the bar and both ends count, which makes it 5 days
// wide. A time behind the date is cut off, so 22:00Z stays on June 1. The 31st of February is no
// day, and one bad date is enough for no bar.
test.each([
  ['within the period', '2026-06-05', '2026-06-09', { left: 4 * third, width: 5 * third }],
  ['from before it', '2026-05-28', '2026-06-02', { left: 0, width: 2 * third, clippedStart: true }],
  ['beyond its end', '2026-06-30', '2026-07-09', { left: 29 * third, width: third, clippedEnd: true }],
  ['with a due date alone', null, '2026-06-01T22:00:00Z', { left: 0, width: third }],
  ['on one day', '2026-06-01', '2026-06-01', { left: 0, width: third }],
  ['that ends before it', '2026-05-02', '2026-05-31', null],
  ['that begins after it', '2026-07-01', null, null],
  ['that is due before it starts', '2026-06-09', '2026-06-05', null],
  ['whose start is no day', '2026-02-31', '2026-06-05', null],
  ['without dates', null, null, null],
])('the bar of a task %s', (_, start_date, due_date, bar) => {
  const found = ganttBarGeometry(ganttTaskDates({ start_date, due_date }), june)
  expect(found && round(found)).toEqual(bar ? round({ clippedStart: false, clippedEnd: false, ...bar }) : undefined)
})

// Up to July 1 there are 31 days: a tenth, rounded up, gives a step of 4, and 31 / 4, rounded up,
// gives 8 ticks.
test.each([
  ['2026-06-07', 1, 7],
  ['2026-07-01', 4, 8],
  ['2027-05-31', 37, 10],
])('a time until %s is read with a few days', (end, step, count) => {
  const ticks = ganttRangeTicks({ start: june.start, end })
  expect([ticks.step, ticks.days.length]).toEqual([step, count])
})

test('subtasks stand below their parents, and alone where these are missing', () => {
  // Each text is an id and, after the colon, its parent. One subtask comes before its parent, one
  // parent is absent, and plan comes twice, as it could when pages overlap.
  const tasks = ['sub:plan', 'plan', 'lone:gone', 'deep:sub', 'plan'].map(each => {
    const [id, parent_task_id] = each.split(':')
    return { id, parent_task_id } as RecordOf<'Task'>
  })
  // A dash stands for each level of depth, and a plus for a task with children.
  const show = (...how: [boolean?, Set<string>?]) =>
    buildGanttRows(tasks, ...how).map(
      ({ task, depth, hasChildren }) => `${'-'.repeat(depth)}${task.id}${hasChildren ? '+' : ''}`,
    )
  expect(show(true)).toEqual(['plan+', '-sub+', '--deep', 'lone'])
  // A folded task keeps its plus, and only what lies below it disappears.
  expect(show(true, new Set(['sub']))).toEqual(['plan+', '-sub+', 'lone'])
  expect(show()).toEqual(['plan+', 'lone'])
})
