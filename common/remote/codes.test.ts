import { expect, test } from 'vitest'
import { extractCode } from '#common/remote/codes.ts'

test.each([
  ['1234 5678', '12345678'],
  ['https://example.com/RemoteDesk?mode=viewer&code=12345678', '12345678'],
  ['My code is 12345678.', '12345678'],
  ['call 123456789', '12345678'],
  ['In 2026: 12345678', '12345678'],
  ['۱۲۳۴ ۵۶۷۸', '12345678'],
  ['', ''],
])('finds the code in “%s”', (text, code) => expect(extractCode(text)).toBe(code))
