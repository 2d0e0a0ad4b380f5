/** Waits so long before something is tried again, or until the device has a connection again. */
export const pauseOrOnline = (ms: number, begun?: (endNow: () => void) => void) =>
  new Promise<void>(resolve => {
    const waiting = new AbortController()
    function end() {
      waiting.abort()
      clearTimeout(timer)
      resolve()
    }
    const timer = setTimeout(end, ms)
    window.addEventListener('online', end, { signal: waiting.signal })
    begun?.(end)
  })
