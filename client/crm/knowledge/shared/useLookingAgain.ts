import { useEffect } from 'react'

const EVERY_MS = 30_000

/** Nobody tells strangers of a change: while they look at the page, it asks now and then, and when they come back to it. */
export function useLookingAgain(look: () => void) {
  useEffect(() => {
    const watching = new AbortController()
    const { signal } = watching
    const lookIfSeen = () => document.visibilityState === 'visible' && document.hasFocus() && look()
    const timer = setInterval(lookIfSeen, EVERY_MS)
    window.addEventListener('focus', lookIfSeen, { signal })
    document.addEventListener('visibilitychange', lookIfSeen, { signal })
    return () => {
      clearInterval(timer)
      watching.abort()
    }
  }, [look])
}
