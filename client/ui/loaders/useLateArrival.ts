import { useEffect, useState } from 'react'

/** What comes sooner than this is not waited for: a placeholder that flashes makes a page look slower. */
const PATIENCE_MS = 200

let shown = 0

/** The start page's own loading screen lies over everything. */
const isCovered = () => !!document.querySelector('.ririda-loader-screen--bootstrap')

/** Whether a placeholder may be seen yet. One that follows another takes its place at once. */
export function useLateArrival() {
  const [hasArrived, setHasArrived] = useState(() => shown > 0)
  useEffect(() => {
    if (!hasArrived) {
      const timer = setInterval(() => isCovered() || setHasArrived(true), PATIENCE_MS)
      return () => clearInterval(timer)
    }
    shown += 1
    return () => {
      shown -= 1
    }
  }, [hasArrived])
  return hasArrived
}
