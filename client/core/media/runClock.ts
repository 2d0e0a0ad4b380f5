/** Measures how long something runs that can be paused. */
export interface RunClock {
  startedAt: number
  pausedAt: number | null
  totalPausedMs: number
}

export const startRunClock = (now = Date.now()): RunClock => ({ startedAt: now, pausedAt: null, totalPausedMs: 0 })

export const pauseRunClock = (clock: RunClock, now = Date.now()): RunClock =>
  clock.pausedAt === null ? { ...clock, pausedAt: Math.max(now, clock.startedAt) } : clock

export const resumeRunClock = ({ startedAt, pausedAt, totalPausedMs }: RunClock, now = Date.now()): RunClock => ({
  startedAt,
  pausedAt: null,
  totalPausedMs: totalPausedMs + (pausedAt === null ? 0 : Math.max(0, now - pausedAt)),
})

export const runElapsedMs = ({ startedAt, pausedAt, totalPausedMs }: RunClock, now = Date.now()) =>
  Math.max(0, (pausedAt ?? now) - startedAt - totalPausedMs)
