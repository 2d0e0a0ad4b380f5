import { expect, test } from 'vitest'
import { fitContextSidebarWidth, limitSidebarWidth } from '#client/shell/frame/sidebarWidth.ts'

test.each([
  ['names that fit bring it back to its usual width', 400, [{ availableWidth: 300, naturalWidth: 90 }], 256],
  [
    'the longest name decides',
    256,
    [
      { availableWidth: 150, naturalWidth: 210 },
      { availableWidth: 150, naturalWidth: 180 },
    ],
    318,
  ],
  ['the page keeps its room', 256, [{ availableWidth: 150, naturalWidth: 900 }], 480],
  ['what is not drawn does not count', 256, [{ availableWidth: 0, naturalWidth: 900 }], 256],
])('%s', (_, current, labels, width) => {
  expect(fitContextSidebarWidth(current, labels, 1440)).toBe(width)
})

test('a width from a larger screen is cut to what this one has room for', () => {
  expect([480, 0, 20].map(width => limitSidebarWidth(width, 800))).toEqual([288, 208, 176])
})
