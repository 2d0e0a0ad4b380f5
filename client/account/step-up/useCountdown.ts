/*
 * Counts down to a fixed end time instead of subtracting one per tick, so late ticks add no error.
 * Part seconds round up: 1500 ms left shows 2.
 */
import { useEffect, useState } from 'react'

/** How many seconds are left, and how to begin. */
export function useCountdown(seconds = 0) {
  const [now, setNow] = useState(Date.now)
  const [end, setEnd] = useState(now + seconds * 1000)
  useEffect(() => {
    if (end <= Date.now()) return
    const timer = setInterval(() => {
      setNow(Date.now())
      if (Date.now() >= end) clearInterval(timer)
    }, 1000)
    return () => clearInterval(timer)
  }, [end])
  const waitFor = (seconds: number) => {
    // Refreshed together with the end, since an old now would make the wait look too long.
    setNow(Date.now())
    setEnd(Date.now() + seconds * 1000)
  }
  return [Math.max(0, Math.ceil((end - now) / 1000)), waitFor] as const
}
