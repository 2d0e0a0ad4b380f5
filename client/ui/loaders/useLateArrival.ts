import { useEffect, useState } from 'react'

/** What comes sooner than this is not waited for: a placeholder that flashes makes a page look slower. */
const PATIENCE_MS = 200

let shown = 0

/** Whether a placeholder may be seen yet. One that follows another takes its place at once. */
export function useLateArrival() {
  const [hasArrived, setHasArrived] = useState(() => shown > 0)
  useEffect(() => {
    if (!hasArrived) {
      const timer = setTimeout(() => setHasArrived(true), PATIENCE_MS)
      return () => clearTimeout(timer)
    }
    shown += 1
    return () => {
      shown -= 1
    }
  }, [hasArrived])
  return hasArrived
}
