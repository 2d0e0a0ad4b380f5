const IDLE_MS = 15 * 60_000
const LOOK_MS = 10_000
const TOUCHES = ['pointerdown', 'pointermove', 'keydown', 'touchstart', 'wheel']

/** Calls `lock` when nobody has touched this page for a quarter of an hour, until the function that this gives back is called. */
export function lockWhenIdle(lock: () => void) {
  let touched = Date.now()
  const isOver = () => Date.now() - touched >= IDLE_MS
  const connections = new AbortController()
  const look = () => isOver() && lock()
  // A device may have slept meanwhile, and with it the timer: then the first touch is too late.
  const touch = () => (isOver() ? lock() : (touched = Date.now()))
  const timer = setInterval(look, LOOK_MS)
  for (const name of TOUCHES)
    window.addEventListener(name, touch, { capture: true, passive: true, signal: connections.signal })
  document.addEventListener('visibilitychange', look, { signal: connections.signal })
  return () => {
    clearInterval(timer)
    connections.abort()
  }
}
