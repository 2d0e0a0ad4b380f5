import { expect, test } from 'vitest'
import { formatChipCount } from '#client/ui/text/formatChipCount.ts'

test.each([
  [0, {}, '0'],
  [0, { hideZero: true }, ''],
  ['7', { language: 'fa' }, '۷'],
  [100, {}, '99+'],
  [1500, { max: 1000, language: 'fa' }, '۱٬۰۰۰+'],
  [-1, {}, ''],
  ['', {}, ''],
  [null, {}, ''],
  ['many', {}, ''],
])('%j with %j reads "%s"', (value, options, text) => {
  expect(formatChipCount(value, options)).toBe(text)
})
