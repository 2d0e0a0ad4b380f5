/*
 * Draws many passwords of the shortest length, where each sort of character has exactly one place,
 * so that a missing shuffle would show.
 */
import { expect, test } from 'vitest'
import { generateVaultPassword } from '#client/vault/items/generateVaultPassword.ts'

test('a generated password has all sorts of characters, in any order', () => {
  expect(generateVaultPassword()).toHaveLength(24)
  const short = Array.from({ length: 2000 }, () => generateVaultPassword(4))
  for (const sort of [/[A-Z]/, /[a-z]/, /\d/, /[^A-Za-z\d]/]) {
    expect(short.every(password => sort.test(password))).toBe(true)
    expect(new Set(short.map(password => password.search(sort)))).toEqual(new Set([0, 1, 2, 3]))
  }
  // 26 capitals, 26 small letters, 10 digits and 23 signs make 85.
  expect(new Set(short.join('')).size).toBe(85)
})

test.each([3, 4.5, NaN])('no password has a length of %s', length => {
  expect(() => generateVaultPassword(length)).toThrow('Password length must be an integer of at least 4.')
})
