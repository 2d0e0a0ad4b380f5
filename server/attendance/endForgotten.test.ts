import { expect, test } from 'vitest'
import { forgottenEnd } from '#server/attendance/endForgotten.ts'

const hour = 3_600_000
const begun = { start: 9 * hour, planned: 18 * hour, seen: 20 * hour }

test.each([
  ['may still be at work in the evening', begun, 24, undefined],
  ['has worked as long as was planned', begun, 26, 18],
  ['has a shift around the clock', { ...begun, planned: 33 * hour }, 36, undefined],
  ['has worked on a day off for as long as they were here', { ...begun, planned: undefined }, 26, 20],
  ['has left a page open for days', { start: 9 * hour, seen: 90 * hour }, 90, 17],
  ['has clocked in on the way out', { start: 9 * hour, seen: 8 * hour }, 26, 9],
])('whoever did not clock out %s', (_, work, now, end) => {
  expect(forgottenEnd(work, now * hour)).toBe(end && end * hour)
})
