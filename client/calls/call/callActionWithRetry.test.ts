import { expect, test, vi } from 'vitest'
import { callActionWithRetry } from '#client/calls/call/callActionWithRetry.ts'
import { RequestError } from '#client/core/http/RequestError.ts'
import type { ServerAnswer } from '#client/core/http/sendByBrowser.ts'

const failure = (status: number) => new RequestError('failed', undefined, undefined, { status } as ServerAnswer)

test.each([
  ['a lost line is tried over', [new RequestError('Network Error')], 2, 'answered'],
  ['a server that fails for a moment too', [failure(503), failure(503)], 3, 'answered'],
  ['but not forever', [failure(503), failure(503), failure(500)], 3, 'failed'],
  ['and no refusal', [failure(409)], 1, 'failed'],
])('%s', async (_, failures, times, outcome) => {
  vi.useFakeTimers()
  const act = vi.fn<() => Promise<string>>(async () => 'answered')
  for (const error of failures) act.mockRejectedValueOnce(error)
  const done = callActionWithRetry(act).catch(() => 'failed')
  await vi.runAllTimersAsync()
  vi.useRealTimers()
  expect([await done, act.mock.calls.length]).toEqual([outcome, times])
})
