import { expect, test } from 'vitest'
import { normalizeHexColor } from '#common/core/hexColor.ts'

test.each([
  [' #ABC ', '#aabbcc'],
  ['#5B4BC4', '#5b4bc4'],
  ['#5b4bc4ff', null],
  ['red', null],
  [undefined, null],
])('the colour %j is kept as %j', (given, kept) => {
  expect(normalizeHexColor(given)).toBe(kept)
})
