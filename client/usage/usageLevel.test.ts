import { expect, test } from 'vitest'
import { usagePercent, usageTone } from '#client/usage/usageLevel.ts'

test.for([
  [0, 0, 0, 'neutral'],
  [5, 0, 100, 'danger'],
  [64, 100, 64, 'neutral'],
  [65, 100, 65, 'warning'],
  [84, 100, 84, 'warning'],
  [85, 100, 85, 'danger'],
  [300, 100, 100, 'danger'],
  [300, null, 0, 'neutral'],
] as const)('%i of %s', ([value, limit, percent, tone]) => {
  expect(usagePercent(value, limit)).toBe(percent)
  expect(usageTone(percent)).toBe(tone)
})
