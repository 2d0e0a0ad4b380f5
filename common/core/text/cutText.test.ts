import { expect, test } from 'vitest'
import { cutText } from '#common/core/text/cutText.ts'

test.each([
  ['Hello', 3, 'Hel'],
  ['ab😀', 3, 'ab'],
  ['ab😀', 4, 'ab😀'],
  ['a\0b\ud83dc\ude00', 9, 'abc'],
])('%j', (text, length, cut) => expect(cutText(text, length)).toBe(cut))
