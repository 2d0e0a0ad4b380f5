import { expect, onTestFinished, test, vi } from 'vitest'
import { httpClient } from '#client/core/http/httpClient.ts'
import { mailCounts } from '#client/email/shared/mailCounts.ts'

test('a mail that somebody has snoozed counts again once it is back', async () => {
  vi.useFakeTimers()
  const { transport } = httpClient
  const returnsAt = new Date(Date.now() + 3_600_000).toISOString()
  httpClient.transport = async () => {
    const isBack = Date.now() >= Date.parse(returnsAt)
    const counts = isBack ? { unread: { own: 1 }, snoozed: {} } : { unread: {}, snoozed: { own: 1 }, returnsAt }
    return { status: 200, data: { data: counts } }
  }
  const stop = mailCounts.subscribe(() => {})
  onTestFinished(() => {
    stop()
    httpClient.transport = transport
    vi.useRealTimers()
  })
  await vi.advanceTimersByTimeAsync(1000)
  expect(mailCounts.getSnapshot().counted?.unread).toEqual({})
  await vi.advanceTimersByTimeAsync(3_600_000)
  expect(mailCounts.getSnapshot().counted?.unread).toEqual({ own: 1 })
})

test('a device whose clock is ahead does not ask again and again until a mail is back', async () => {
  vi.useFakeTimers()
  const { transport } = httpClient
  const returnsAt = new Date(Date.now() - 300_000).toISOString()
  let asked = 0
  httpClient.transport = async () => {
    asked++
    return { status: 200, data: { data: { unread: {}, snoozed: { own: 1 }, returnsAt } } }
  }
  const stop = mailCounts.subscribe(() => {})
  onTestFinished(() => {
    stop()
    httpClient.transport = transport
    vi.useRealTimers()
  })
  await vi.advanceTimersByTimeAsync(30_000)
  expect(asked).toBe(1)
})
