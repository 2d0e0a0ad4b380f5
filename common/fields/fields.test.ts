import { expect, test } from 'vitest'
import type { Language } from '#common/core/text/language.ts'
import { newFieldKey } from '#common/fields/customFields.ts'
import { customFieldText } from '#common/fields/customFieldText.ts'
import {
  customFieldOptionColor,
  parseFilesValue,
  parsePeopleValue,
  renamedOptions,
  splitOptions,
} from '#common/fields/fieldValues.ts'
import { formatLocalizedNumber, parseLocalizedNumber } from '#common/fields/localNumbers.ts'

test.each<[string, Language, number, string?]>([
  ['1,234.5', 'en', 1234.5],
  ['1,234', 'en', 1234],
  ['12,5', 'en', 12.5, '12.5'],
  ['0,125', 'en', 0.125, '0.125'],
  ['-1,234,567', 'en', -1234567],
  ['1.234,5', 'tr', 1234.5],
  ['12,5', 'tr', 12.5],
  ['12.5', 'tr', 12.5, '12,5'],
  ['1.234', 'tr', 1234],
  ['۱٬۲۳۴٫۵', 'fa', 1234.5],
  ['١٢٫٥', 'fa', 12.5, '۱۲٫۵'],
  ['۱۲/۵', 'fa', 12.5, '۱۲٫۵'],
])('%s in %s is the number %s', (text, language, number, shown = text) => {
  expect(parseLocalizedNumber(text, language)).toBe(number)
  expect(formatLocalizedNumber(number, language).replace(/\u200E/g, '')).toBe(shown)
})

test.each<[Language, string[]]>([
  ['en', ['12a', '12/5', '۱۴۰۴/۱۲/۵', '-', '.', '', '1.250,5', '1.250,500', '1,250,50', '1,2500.5']],
  ['tr', ['1,250.5', '1.250.50']],
  ['fa', ['۱٫۲۵۰٬۵']],
])('in %s none of %j is a number', (language, texts) => {
  expect(texts.filter(text => parseLocalizedNumber(text, language) !== undefined)).toEqual([])
})

test('people, files and options are read however they were stored', () => {
  expect(parsePeopleValue('Ada@x.org; bea@x.org, ada@x.org')).toEqual(['ada@x.org', 'bea@x.org'])
  expect(parsePeopleValue([{ email: 'ada@x.org' }, 'bea@x.org'])).toEqual(['ada@x.org', 'bea@x.org'])
  expect(parseFilesValue('https://x.org/plan.pdf')).toMatchObject([{ name: 'plan.pdf' }])
  expect(parseFilesValue('[{"id":"1"}]')).toEqual([{ id: '1' }])
  expect(splitOptions(' Red, Green\nBlue،,\n Red')).toEqual(['Red', 'Green', 'Blue'])
})

test('keys are made of letters of every script, and no two fields share one, not even of the same name', () => {
  const keys = ['Due Date (new)', 'due date new', 'بودجه کل', '!', '?'].map(name => newFieldKey(name))
  expect(new Set(keys).size).toBe(5)
  const names = keys.map(key => key.replace(/-[\da-z]+$/, ''))
  expect(names).toEqual(['due-date-new', 'due-date-new', 'بودجه-کل', 'field', 'field'])
})

test('an option keeps its colour', () => {
  expect(customFieldOptionColor('abc')).toBe('#b95316')
  expect(customFieldOptionColor('abc', 13)).toBe(customFieldOptionColor('x', 1))
})

test.each<[string, unknown, Language, string]>([
  ['number', 1250.5, 'tr', '1.250,5'],
  ['date', '2026-12-15', 'en', '15 Dec 2026'],
  ['people', ['ada@x.org', 'bea@x.org'], 'en', 'Ada, Bea'],
  ['money', { currency: 'TOMAN', amount: 5 }, 'fa', '۵ تومان'],
  ['date', 'Steel, 12', 'en', 'Steel, 12'],
  ['labels', ['Lamp', 'Rope'], 'en', 'Lamp, Rope'],
  ['files', [{ file_name: 'plan.pdf' }], 'en', 'plan.pdf'],
  ['progress_manual', 40, 'en', '40%'],
  ['checkbox', true, 'fa', 'بله'],
  ['textarea', 'One\n two', 'en', 'One two'],
  ['text', undefined, 'en', ''],
])('a field of the type %s with %o reads in %s as "%s"', (field_type, value, language, text) => {
  const names: Record<string, string> = { 'ada@x.org': 'Ada', 'bea@x.org': 'Bea' }
  expect(customFieldText({ field_type }, value, language, email => names[email]!)).toBe(text)
})

test.each([
  [['Red', 'Green'], ['Red', 'Lime'], { Green: 'Lime' }],
  [['Red', 'Green'], ['Green', 'Red'], {}],
  [['Red', 'Green', 'Blue'], ['Red', 'Blue'], {}],
  [['Red'], ['Red', 'Green'], {}],
])('of the options %o that become %o those are renamed: %o', (before, after, names) => {
  expect(renamedOptions(before, after)).toEqual(names)
})
