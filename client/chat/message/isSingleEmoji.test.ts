import { expect, test } from 'vitest'
import { isSingleEmoji } from '#client/chat/message/isSingleEmoji.ts'

test.each([
  [' 👍🏽 ', true],
  ['❤️', true],
  ['👩‍👩‍👧‍👦', true],
  ['🇹🇷', true],
  ['🏴󠁧󠁢󠁳󠁣󠁴󠁿', true],
  ['1️⃣', true],
  ['👍👍', false],
  ['👍 yes', false],
  ['1', false],
  ['', false],
])('%j is one emoji: %s', (text, expected) => {
  expect(isSingleEmoji(text)).toBe(expected)
})
