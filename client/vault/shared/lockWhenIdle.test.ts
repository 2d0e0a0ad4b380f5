/*
 * Runs the idle lock on fake timers and a fake clock, so that minutes pass at once and the clock
 * can jump while no timer runs.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { lockWhenIdle } from '#client/vault/shared/lockWhenIdle.ts'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

const minutes = (count: number) => count * 60_000
const touch = () => window.dispatchEvent(new Event('pointerdown'))

test('a vault locks when nobody has touched the page for a quarter of an hour', () => {
  const lock = vi.fn<() => void>()
  const stop = lockWhenIdle(lock)
  vi.advanceTimersByTime(minutes(14))
  touch()
  vi.advanceTimersByTime(minutes(14))
  expect(lock).not.toHaveBeenCalled()
  vi.advanceTimersByTime(minutes(2))
  // Sixteen minutes after the touch. From the 15th on, each look has called `lock` again, so the
  // count is left open here.
  expect(lock).toHaveBeenCalled()
  stop()
})

test('the first touch of a device that has slept does not keep it open', () => {
  const lock = vi.fn<() => void>()
  const stop = lockWhenIdle(lock)
  vi.setSystemTime(Date.now() + minutes(60)) // no timer has run meanwhile
  touch()
  expect(lock).toHaveBeenCalledOnce()
  stop()
})
