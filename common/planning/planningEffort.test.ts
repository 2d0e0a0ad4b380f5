/*
 * Checks how an estimate is read from the fields of a task, and how much of it falls into a
 * period.
 */
import { expect, test } from 'vitest'
import { allocatedMinutes, estimateMinutes } from '#common/planning/planningEffort.ts'

// In the first case the field of today is there but null, so the 30 under an older name is not
// looked at. A negative number and a blank text are passed over until 20 is found.
test.for<[object, number | null]>([
  [{ time_estimate_minutes: null, estimated_minutes: 30 }, null],
  [{ estimated_minutes: '45' }, 45],
  [{ estimated_time_minutes: -5, estimated_minutes: ' ', estimate_minutes: 20 }, 20],
  [{ time_estimated_ms: 5_400_000 }, 90],
])('%j is estimated at %s minutes', ([task, minutes]) => {
  expect(estimateMinutes(task)).toBe(minutes)
})

// The first task has 600 minutes over ten days, of which the 6th to the 10th are five: 600 * 5 /
// 10 = 300. A due date alone makes a task of one day.
test.for<[Parameters<typeof allocatedMinutes>, number | null]>([
  [[{ estimate: 600, start_date: '2025-01-01', due_date: '2025-01-10T09:00:00Z' }, '2025-01-06', '2025-01-20'], 300],
  [[{ estimate: 120, due_date: '2025-01-10' }, '2025-01-10', '2025-01-12'], 120],
  [[{ estimate: 120, due_date: '2025-01-10' }, '2025-01-11', '2025-01-12'], 0],
  [[{ estimate: 120, start_date: '2025-01-11', due_date: '2025-01-10' }, '2025-01-01', '2025-01-12'], null],
  [[{ estimate: 120 }, '2025-01-01', null], null],
  [[{ estimate: 120 }], 120],
  [[{ estimate: null, due_date: '2025-01-10' }, '2025-01-01', '2025-01-12'], null],
])('of %j the period gets %s minutes', ([[work, from, to], minutes]) => {
  expect(allocatedMinutes(work, from, to)).toBe(minutes)
})
