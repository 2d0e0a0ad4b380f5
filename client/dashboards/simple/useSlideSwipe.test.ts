/*
 * Checks at which distance and slant a swipe turns the page, and that its direction flips for
 * right-to-left languages.
 */
import { expect, test } from 'vitest'
import { stepOfSwipe } from '#client/dashboards/simple/useSlideSwipe.ts'

// 60 pixels across are enough and 59 are not; 80 across with 41 down fails, as 80 is less than
// twice 41.
test.each<[across: number, down: number, isRightToLeft: boolean, step: number]>([
  [-60, 30, false, 1],
  [60, -30, false, -1],
  [-60, 0, true, -1],
  [60, 0, true, 1],
  [-59, 0, false, 0],
  [80, 41, false, 0],
])('a finger that moves by %i, %i turns the pages (right to left: %s) by %i', (across, down, isRightToLeft, step) =>
  expect(stepOfSwipe(across, down, isRightToLeft)).toBe(step),
)
