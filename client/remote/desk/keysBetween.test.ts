import { expect, test } from 'vitest'
import { keysBetween } from '#client/remote/desk/keysBetween.ts'

test.each([
  ['a letter', 'Hell', 'Hello', ['o']],
  ['what the keyboard puts right by itself', 'Teh', 'The ', ['Backspace', 'Backspace', 'h', 'e', ' ']],
  ['a letter taken back', ' ', '', ['Backspace']],
  ['a new line', 'سلام', 'سلام\n', ['Enter']],
])('a phone types %s', (_, before, after, keys) => {
  expect(keysBetween(before, after)).toEqual(keys)
})
