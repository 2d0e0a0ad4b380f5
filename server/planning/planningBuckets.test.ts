/*
 * Pins where the parts of a period begin in both calendars.
 */
import { expect, test } from 'vitest'
import { countBuckets } from '#server/planning/planningBuckets.ts'

/**
 * Without rows only the cutting is tested, as the counts play no part.
 */
const startsOf = (calendar: 'gregorian' | 'jalali', query: object) =>
  countBuckets([], query, { today: '2026-03-25', calendar }).map(({ from }) => from)

test('weeks and months are those of the calendar, and begin with what lies in the period', () => {
  const spring = { from: '2026-03-10', to: '2026-04-25' }
  expect(startsOf('gregorian', { ...spring, bucket: 'month' })).toEqual(['2026-03-10', '2026-04-01'])
  expect(startsOf('jalali', { ...spring, bucket: 'month' })).toEqual(['2026-03-10', '2026-03-21', '2026-04-21'])
  // From Monday, or from Saturday.
  expect(startsOf('gregorian', {}).slice(-2)).toEqual(['2026-03-16', '2026-03-23'])
  // The 25th is a Wednesday. Its week began on Saturday the 21st, and 49 days before that make
  // eight starts.
  expect(startsOf('jalali', {}).slice(-2)).toEqual(['2026-03-14', '2026-03-21'])
  expect(startsOf('jalali', {})).toHaveLength(8)
})
