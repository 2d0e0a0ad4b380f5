import { expect, test } from 'vitest'
import { foldText, rateMatch } from '#client/ui/command/searchText.ts'

test.each([
  ['İş Listesi', 'is'],
  ['IŞIK', 'ışık'],
  ['عقب‌افتاده', 'عقب افتاده'],
  ['کارهای ۱۲', 'كارهاي 12'],
  ['Café', 'cafe'],
])('%s is found with %s', (text, query) => {
  expect(rateMatch(foldText(text), foldText(query))).toBeGreaterThan(0)
})

test('a beginning is better than a middle, and every word has to be there', () => {
  const rate = (query: string) => rateMatch('winter release', query)
  expect([rate('win'), rate('rel'), rate('inter'), rate('winter sun')]).toEqual([1, 0.8, 0.5, 0])
})
