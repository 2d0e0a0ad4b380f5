import { expect, test } from 'vitest'
import { joinFacts } from '#common/core/text/joinFacts.ts'

test('facts stand alone in a line only where both directions meet', () => {
  expect(joinFacts(['Ada', '', undefined, 0, 'January 17'])).toBe('Ada · January 17')
  expect(joinFacts(['Ada', '۱۷ دی'])).toBe('\u2068Ada\u2069 · \u2068۱۷ دی\u2069')
})
