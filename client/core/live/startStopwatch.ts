/**
 * Answers how many milliseconds have passed since now. The date can be set back, and the other clock may stand still while
 * the device sleeps, so the one that has gone further counts.
 */
export function startStopwatch() {
  const [date, uptime] = [Date.now(), performance.now()]
  return () => Math.max(Date.now() - date, performance.now() - uptime)
}
