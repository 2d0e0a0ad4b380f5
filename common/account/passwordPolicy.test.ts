import { expect, test } from 'vitest'
import { passwordMeetsPolicy, passwordRuleState } from '#common/account/passwordPolicy.ts'

test.for([
  ['aB3!efgh', []],
  ['aB3!efg', ['minimumLength']],
  ['abcdefgh', ['uppercase', 'number', 'special']],
  ['سلامسلام۱۲', ['lowercase', 'uppercase', 'number', 'special']],
  ['Abcdefg1 ', ['special']],
  ['Abcdefg1\u200c', []],
  [undefined, ['minimumLength', 'lowercase', 'uppercase', 'number', 'special']],
] as const)('the password %j breaks %j', ([password, broken]) => {
  const state = Object.entries(passwordRuleState(password))
  expect(state.filter(([, isKept]) => !isKept).map(([rule]) => rule)).toEqual(broken)
  expect(passwordMeetsPolicy(password)).toBe(broken.length === 0)
})
