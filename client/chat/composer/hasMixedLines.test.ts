import { expect, test } from 'vitest'
import { hasMixedLines } from '#client/chat/composer/hasMixedLines.ts'

test.each([
  ['Thank you سارا', false],
  ['Thank you\nخیلی ممنون', true],
  ['سلام\n@[Ada](mention:people:ada@x.org) ممنون\n12:30', false],
  ['\n\nOne\n👍', false],
])('%j has lines in both directions: %s', (text, isMixed) => {
  expect(hasMixedLines(text)).toBe(isMixed)
})
