import { expect, test } from 'vitest'
import { describeUserAgent } from '#client/account/security/describeUserAgent.ts'

const webkit = 'AppleWebKit/537.36 (KHTML, like Gecko)'

test.for<[userAgent: string, name: string, isMobile: boolean]>([
  [`(Windows NT 10.0; Win64; x64) ${webkit} Chrome/143.0.0.0 Safari/537.36 Edg/143.0.0.0`, 'Edge 143 · Windows', false],
  [`(Linux; Android 15) ${webkit} Chrome/142.0.0.0 Mobile Safari/537.36`, 'Chrome 142 · Android', true],
  ['(Macintosh; Intel Mac OS X 10_15_7) Version/18.1 Safari/605.1.15', 'Safari 18 · macOS', false], // an iPad says so too
  ['(iPhone; CPU iPhone OS 18_6) FxiOS/145.0 Mobile Safari/605', 'Firefox 145 · iOS', true],
  ['(X11; Linux x86_64) curl', 'Linux', false],
  ['a test', '', false],
])('%s', ([userAgent, name, isMobile]) => {
  expect(describeUserAgent(`Mozilla/5.0 ${userAgent}`)).toEqual({ name, isMobile })
})
