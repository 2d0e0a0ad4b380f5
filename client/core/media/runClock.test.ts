import { expect, test } from 'vitest'
import { pauseRunClock, resumeRunClock, runElapsedMs, startRunClock } from '#client/core/media/runClock.ts'

test('a pause does not count, whether it is over or not, and a clock that is set back takes nothing away', () => {
  const paused = pauseRunClock(startRunClock(1000), 3000)
  expect(runElapsedMs(pauseRunClock(paused, 8000), 9000)).toBe(2000)
  expect(runElapsedMs(resumeRunClock(paused, 9000), 10_000)).toBe(3000)
  expect(runElapsedMs(startRunClock(1000), 500)).toBe(0)
})
