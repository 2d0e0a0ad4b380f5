import { expect, onTestFinished, test, vi } from 'vitest'
import { startStopwatch } from '#client/core/live/startStopwatch.ts'

test.each([
  ['its clock was set back', { date: -3_600_000, uptime: 5000 }, 5000],
  ['it has slept', { date: 3_600_000, uptime: 5000 }, 3_600_000],
])('a page knows how long it was away, also if %s', (_, { date, uptime }, expected) => {
  vi.useFakeTimers({ toFake: ['Date', 'performance'] })
  onTestFinished(() => void vi.useRealTimers())
  const passed = startStopwatch()
  const now = Date.now()
  vi.advanceTimersByTime(uptime)
  vi.setSystemTime(now + date)
  expect(passed()).toBe(expected)
})
