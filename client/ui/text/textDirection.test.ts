import { expect, test } from 'vitest'
import { caretLineDirection, detectTextDirection, messageDirections } from '#client/ui/text/textDirection.ts'

test.each([
  ['', 'rtl', 'rtl'],
  ['۱۲ 12 🎉', 'rtl', 'rtl'],
  ['12', 'up', 'ltr'],
  ['@[Ada Lovelace](mention:people:ada@example.com) سلام', 'ltr', 'rtl'],
  ['#[عمومی](mention:channels:7) hello', 'rtl', 'ltr'],
  ['@/[فضا] hello', 'rtl', 'ltr'],
  ['https://example.com/سلام', 'rtl', 'ltr'],
  ['www.example.com را ببینید', 'ltr', 'rtl'],
  ['ada.lovelace@example.com نوشت', 'ltr', 'rtl'],
  ['[نقشه](https://example.com) map', 'ltr', 'rtl'],
  ['plan.pdf را ببینید', 'ltr', 'rtl'],
])('%j, where texts run %s, runs %s', (text, fallback, direction) => {
  expect(detectTextDirection(text, { fallback, ignoredTokens: ['', 'plan.pdf'] })).toBe(direction)
})

test.each([
  ['سلام\n', 5, 'rtl'],
  ['سلام\n\n12\nhello', 7, 'rtl'],
  ['سلام\nhello', 5, 'ltr'],
  ['\nسلام', 0, 'ltr'],
  ['hello', NaN, 'ltr'],
  ['hello\nسلام', 99, 'rtl'],
])('in %j, the line of the caret at %s runs %s', (text, caret, direction) => {
  expect(caretLineDirection(text, caret)).toBe(direction)
})

test('a message without letters goes on like the one that was sent before it', () => {
  const { directions, direction } = messageDirections([
    { id: 3, created_date: '2026-01-03', content: '👍' },
    null,
    { id: 2, created_at: '2026-01-02', body_rich: '', post_title: 'سلام' },
    { id: 1, content: 'hello' },
  ])
  expect([...directions]).toEqual([
    ['1', 'ltr'],
    ['2', 'rtl'],
    ['3', 'rtl'],
  ])
  expect(direction).toBe('rtl')
})
