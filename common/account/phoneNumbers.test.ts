import { expect, test } from 'vitest'
import {
  findPhoneCountry,
  guessPhoneCountry,
  internationalPhone,
  isValidMobileNumber,
  nationalPhonePart,
  searchCountries,
} from '#common/account/phoneNumbers.ts'

test.for<[typed: string, country: string, international: string, isValid: boolean]>([
  ['۰۹۱۲ ۱۲۳ ۴۵۶۷', 'IR', '+989121234567', true],
  ['9121234567', 'IR', '+989121234567', true],
  ['989121234567', 'IR', '+989121234567', true],
  ['0098 912 123 4567', 'IR', '+989121234567', true],
  ['912123456', 'IR', '+98912123456', false],
  ['2025550100', 'US', '+12025550100', true],
  ['1025550100', 'US', '+11025550100', false],
  ['1111111', 'DE', '+491111111', false],
  ['15123456789', 'DE', '+4915123456789', true],
  ['47123456', 'NO', '+4747123456', true], // it begins like the calling code
  ['4747123456', 'NO', '+4747123456', true],
  ['+47 47 12 34 56', 'NO', '+4747123456', true],
  ['', 'IR', '', false],
])('%s in %s is %s', ([typed, code, international, isValid]) => {
  const country = findPhoneCountry(code)
  expect(internationalPhone(typed, country)).toBe(international)
  expect(isValidMobileNumber(typed, country)).toBe(isValid)
})

test('a known number is taken apart into its country and the rest', () => {
  const split = (number: string) => {
    const country = guessPhoneCountry(number)
    return [country.code, nationalPhonePart(number, country)]
  }
  expect(split('+98 912 123 4567')).toEqual(['IR', '9121234567'])
  expect(split('+1 202 555 0100')).toEqual(['US', '2025550100'])
  expect(split('00996555123456')).toEqual(['KG', '555123456'])
  expect(split('0912 123 4567')).toEqual(['IR', '9121234567'])
})

test.for([
  ['tur', 'TR AT TM'],
  ['+7', 'RU KZ'],
  ['۹۸', 'IR UZ'],
  ['تركيه', 'TR'],
  ['almanya', 'DE'],
])('%s finds %s', ([query, codes]) => {
  const found = searchCountries(query!).map(({ code }) => code)
  expect(found.join(' ')).toBe(codes)
})
