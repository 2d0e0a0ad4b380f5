// What all swipes of the application have in common, so that fingers learn them once.

/** How far a row moves to show one of its actions, in pixels. */
export const SWIPE_ACTION_WIDTH = 72
/** Whoever lets go after so many pixels means it. */
export const SWIPE_COMMIT_DISTANCE = 96
/** How what was let go returns to its place. */
export const SWIPE_SETTLE_SPRING = { duration: 0.2, ease: [0.22, 1, 0.36, 1] } as const

const DECIDED_AFTER = 8
const EDGE_ZONE = 24
const FLING_PIXELS_PER_MS = 0.5

/** Which way a finger goes. Nothing as long as it could be either. */
export function gestureAxis(x: number, y: number) {
  const [across, down] = [Math.abs(x), Math.abs(y)]
  if (Math.max(across, down) < DECIDED_AFTER) return
  return across > down ? 'x' : 'y'
}

/** A short quick swipe means the same as a long slow one. */
export const isSwipeFling = (travel: number, elapsedMs: number) =>
  travel >= 24 && travel / Math.max(1, elapsedMs) >= FLING_PIXELS_PER_MS

/** At the edge of the screen a finger means the way back: rows leave it alone there. */
export const isInEdgeBackZone = (x: number, { isRtl = false, width = window.innerWidth } = {}) =>
  x <= EDGE_ZONE || (isRtl && x >= width - EDGE_ZONE)

/** Ends a swipe that the finger does not end: something else takes the screen. Answers how to stop. */
export function watchSwipeCancel(onCancel: () => void) {
  const watching = new AbortController()
  const { signal } = watching
  for (const type of ['touchcancel', 'blur', 'popstate'])
    window.addEventListener(type, onCancel, { signal, passive: true })
  return () => watching.abort()
}
