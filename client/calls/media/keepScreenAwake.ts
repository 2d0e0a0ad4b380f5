/** Keeps the screen from going dark for as long as somebody looks at a call. Answers how to stop. */
export function keepScreenAwake() {
  const watching = new AbortController()
  const { signal } = watching
  let lock: WakeLockSentinel | undefined
  let isAsking = false

  async function ask() {
    if (isAsking || (lock && !lock.released) || document.hidden || !('wakeLock' in navigator)) return
    isAsking = true
    const taken = await navigator.wakeLock.request('screen').catch(() => undefined) // the battery may be low
    isAsking = false
    if (signal.aborted) await taken?.release()
    else lock = taken
  }
  // Browsers take it back from a page that is not seen.
  document.addEventListener('visibilitychange', () => void ask(), { signal })
  window.addEventListener('focus', () => void ask(), { signal })
  void ask()
  return () => {
    watching.abort()
    void lock?.release()
  }
}
