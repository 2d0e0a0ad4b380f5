import { expect, test } from 'vitest'
import { minutesWithin, partWithin } from '#client/attendance/hours/minutesWithin.ts'

const [january, february, march] = ['2026-01-01', '2026-02-01', '2026-03-01'].map(day => `${day}T00:00:00.000Z`) as [
  string,
  string,
  string,
]
const now = Date.parse('2026-02-01T03:00:00.000Z')

test.for([
  ['that is over', '2026-02-01T06:00:00.000Z', 2 * 60, 6 * 60],
  ['that goes on', null, 2 * 60, 3 * 60],
] as const)('a night shift %s counts in each month with what lies in it', ([, clock_out_at, before, after]) => {
  const night = { clock_in_at: '2026-01-31T22:00:00.000Z', clock_out_at }
  expect(minutesWithin(night, january, february, now)).toBe(before)
  expect(minutesWithin(night, february, march, now)).toBe(after)
})

test('a month has only its own part of a night shift', () => {
  const night = { clock_in_at: '2026-01-31T22:00:00.000Z', clock_out_at: '2026-02-01T06:00:00.000Z' }
  expect(partWithin(night, january, february, now)).toEqual({ ...night, clock_out_at: february })
  expect(partWithin(night, february, march, now)).toEqual({ ...night, clock_in_at: february })
  // Whoever still works hasn't left, but the month is over.
  const open = { ...night, clock_out_at: null }
  expect(partWithin(open, january, february, now)).toEqual({ ...open, clock_out_at: february })
  expect(partWithin(open, february, march, now)).toEqual({ ...open, clock_in_at: february })
})
