import { expect, test } from 'vitest'
import { readNumberList } from '#client/ui/editors/NumberListInput.tsx'

test.each([
  ['۱, ۱۵،۳۰', [1, 15, 30]],
  ['7', [7]],
  ['1,,2', undefined],
  ['', undefined],
  ['1st', undefined],
])('%j means %j', (text, numbers) => expect(readNumberList(text)).toEqual(numbers))
