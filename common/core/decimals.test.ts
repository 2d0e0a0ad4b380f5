import { expect, test } from 'vitest'
import {
  addDecimals,
  compareDecimals,
  divideDecimal,
  isDecimal,
  multiplyDecimals,
  roundDecimal,
  toDecimal,
} from '#common/core/decimals.ts'

test('amounts are added and multiplied to the last digit', () => {
  expect(addDecimals(['0.1', '0.2'])).toBe('0.3')
  expect(addDecimals(['12345678901234567890.05', '-0.1', '3'])).toBe('12345678901234567892.95')
  expect(addDecimals(['0.05', '-0.10'])).toBe('-0.05')
  expect(addDecimals([])).toBe('0')
  expect(multiplyDecimals('-1.5', '0.020')).toBe('-0.0300')
  expect(['10', '-2', '0.5'].map(each => divideDecimal(each, 4))).toEqual(['2.5', '-0.5', '0.125'])
  expect(divideDecimal('200', 3)).toBe('66.66666666666666666667')
  expect([1.5e-7, -1.5e21, 0.1].map(toDecimal)).toEqual(['0.00000015', '-1500000000000000000000', '0.1'])
  expect(() => addDecimals(['1', '12,5'])).toThrow('12,5')
})

test.for([
  ['2.345', 2, '2.35'],
  ['-2.345', 2, '-2.35'],
  ['-2.3449', 2, '-2.34'],
  ['-0.004', 2, '0.00'],
  ['999.995', 2, '1000.00'],
  ['7', 2, '7.00'],
  ['2.5', 0, '3'],
] as const)('%s with %i places is %s', ([decimal, places, rounded]) => {
  expect(roundDecimal(decimal, places)).toBe(rounded)
})

test('decimals sort by size, however they are written', () => {
  const sorted = ['-10', '-9.5', '0', '0.1', '9', '10.0', '1000000000000000000000', '1000000000000000000001']
  expect(sorted.toReversed().toSorted(compareDecimals)).toEqual(sorted)
  expect(compareDecimals('1.5', '1.50')).toBe(0)
  expect(['0', '-0.5', '10.00'].every(isDecimal)).toBe(true)
  expect(['', '007', '1e5', '.5', '5.', '+1', '1,5', ' 1', '۵', '9'.repeat(41)].some(isDecimal)).toBe(false)
})
