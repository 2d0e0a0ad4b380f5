/*
 * Runs masterPasswordProblem over good and bad passwords, with a signed-in user whose email
 * address counts among the things that are easily guessed. Both entries are the same each time, so
 * only the length and the count of pieces decide.
 */
import { expect, test } from 'vitest'
import { rememberSessionUser } from '#client/core/session/sessionUser.ts'
import { masterPasswordProblem } from '#client/vault/door/masterPassword.ts'
import type { Account } from '#common/account/session.ts'

// "too short" fails by its 9 characters, the other refused ones by having fewer than 8 pieces.
// "qwertyuiop12" has three: the row of keys, then 1 and 2, since a run needs at least three
// characters.
test.each([
  ['quiet harbour lamp seven', true],
  ['kT9$vLq2#xWm', true],
  ['کتاب آبی نردبان باران', true],
  ['too short', false],
  ['aaaaaaaaaaaa', false],
  ['abcabcabcabcabc', false],
  ['Password1234!', false],
  ['qwertyuiop12', false],
  ['Ada.Lovelace1403', false],
  ['۱۲۳۴۵۶۷۸۹۰۱۲', false],
])('a master password that is easily guessed is refused: %s', (password, isGood) => {
  // Has to come before the check, which reads the cached user. "ada.lovelace" is then one known
  // run and "1403" another, so that password has two pieces.
  rememberSessionUser({ id: 'ada', email: 'ada.lovelace@example.com' } as Account)
  // No problem comes back as undefined, which the negation turns into true.
  expect(!masterPasswordProblem({ password, repeated: password })).toBe(isGood)
})
