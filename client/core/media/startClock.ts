/**
 * Calls `step` so many times a second, also while nobody sees the page: there browsers slow down its own clocks, and draw no frames.
 * A slow device gets fewer steps, or nobody could press a button meanwhile. Answers how to stop.
 */
export function startClock(timesPerSecond: number, step: () => void) {
  let rested = 0
  const clock = new Worker(new URL('./clock.worker.ts', import.meta.url), { type: 'module' })
  clock.addEventListener('message', () => {
    const began = performance.now()
    if (began < rested) return
    step()
    const now = performance.now()
    rested = now + (now - began)
  })
  clock.postMessage(1000 / timesPerSecond)
  return () => clock.terminate()
}
