/*
 * Checks which corners `isValidPageQuad` accepts, with one case for each way to be wrong: order,
 * shape, size, range and type.
 */
import { expect, test } from 'vitest'
import { fullFrame, isValidPageQuad } from '#client/documents/scanner/pageQuad.ts'

const quad = (...places: [number, number][]) => places.map(([x, y]) => ({ x, y }))

// The short top side is 0.02 long, under the 0.025 that is needed. The speck has sides that are
// long enough, but its area is 0.1 × 0.14 = 0.014, under 0.015.
test.each([
  ['the whole picture', fullFrame(), true],
  ['a page seen from the side', quad([0.2, 0.1], [0.8, 0.2], [0.9, 0.9], [0.1, 0.8]), true],
  ['corners that go round the other way', fullFrame().toReversed(), false],
  ['two sides that cross', quad([0, 0], [1, 1], [1, 0], [0, 1]), false],
  ['a dent', quad([0, 0], [1, 0], [0.3, 0.3], [0, 1]), false],
  ['a top side that is too short', quad([0.5, 0.1], [0.52, 0.1], [0.9, 0.9], [0.1, 0.9]), false],
  ['a speck', quad([0.5, 0.5], [0.6, 0.5], [0.6, 0.64], [0.5, 0.64]), false],
  ['a corner outside', quad([0, 0], [1.01, 0], [1, 1], [0, 1]), false],
  ['a corner that is nowhere', quad([0, 0], [NaN, 0], [1, 1], [0, 1]), false],
  ['three corners', fullFrame().slice(1), false],
  ['nothing', null, false],
])('%s can be a page or not', (_, corners, isValid) => {
  expect(isValidPageQuad(corners)).toBe(isValid)
})
