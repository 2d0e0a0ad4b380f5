import { expect, test } from 'vitest'
import { isPattern } from '#common/automations/model/matchesPattern.ts'

test.each([
  ['^ABC-[0-9]{1,400}$', true],
  ['(?i)\\b(?:invoice|bill)s?\\b', true],
  ['[[:alpha:]\\]]{2,}\\x{6F}{3}', true],
  ['\\QWhat (is {999}{999} this\\E', true],
  ['(?:a|b){400}', true],
  ['(', false],
  ['x'.repeat(501), false],
  ['x{999}x{999}', false],
])('the regular expression %s can be used: %s', (pattern, isUsed) => expect(isPattern(pattern)).toBe(isUsed))

test.each([
  ['one after the other', (at: number) => `\\pL{1,${900 + at}}`.repeat(50)],
  ['within each other', (at: number) => `${'((\\pL{30}){30})'.repeat(30)}{${at + 1}}`],
  [
    'after what only looks like the beginning of another part',
    (at: number) => `\\Q[(\\E${`\\pL{${900 + at}}`.repeat(50)}]`,
  ],
  ['of quoted text', (at: number) => `(?:\\Q${'x('.repeat(200)}\\E){${900 + at}}`],
  ['of nothing', (at: number) => `((){30}){${at + 1}}`.repeat(40)],
])('too many repetitions %s are refused at once', (_, patternOf) => {
  const before = process.cpuUsage()
  for (let at = 0; at < 20; at++) expect(isPattern(patternOf(at))).toBe(false)
  expect(process.cpuUsage(before).user / 1000).toBeLessThan(500) // others may keep the machine busy
})
