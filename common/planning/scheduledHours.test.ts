/*
 * Checks how many working hours lie between two days.
 */
import { expect, test } from 'vitest'
import { scheduledHours } from '#common/planning/scheduledHours.ts'

// Five days of 8.5 hours make 42.5. The night shift from 22 to 6 counts as 6 + 24 - 22 = 8.
test.for<[Parameters<typeof scheduledHours>, number]>([
  [[{ start_time: '09:00', end_time: '17:30' }, '2026-01-05', '2026-01-11'], 42.5],
  [[{ work_days: ['Sat', 'Sun'], holidays: ['2026-01-10'] }, '2026-01-05', '2026-01-11'], 9],
  [[{ start_time: '22:00', end_time: '06:00' }, '2026-01-05', '2026-01-05'], 8],
  [[{ start_time: '00:00', end_time: '24:00' }, '2026-01-03', '2026-01-04'], 0],
])('%j has %s hours', ([given, hours]) => {
  expect(scheduledHours(...given)).toBe(hours)
})
