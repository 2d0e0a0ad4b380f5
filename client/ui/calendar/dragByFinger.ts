import type { TouchEvent as ReactTouchEvent } from 'react'

/** So long a finger has to stay before it takes something up, in ms, and so far it may stray meanwhile, in pixels. */
const HOLD_MS = 400
const STRAY = 8

interface FingerDrag {
  /** The finger has taken it up. */
  hold: () => void
  /** It is over this element, at this point of the window. */
  over: (element: Element | null, x: number, y: number) => void
  drop: () => void
  /** It has stayed where it was. */
  stay: (x: number, y: number) => void
  cancel: () => void
}

/** Browsers drag for a mouse alone. Here a finger that stays takes something up, and the page stays where it is until it lets go. */
export function dragByFinger({ touches, currentTarget }: ReactTouchEvent<HTMLElement>, drag: FingerDrag) {
  const finger = touches[0]
  if (!finger || touches.length > 1) return
  const { clientX, clientY } = finger
  const watching = new AbortController()
  const listen = <Name extends keyof HTMLElementEventMap>(
    name: Name,
    does: (event: HTMLElementEventMap[Name]) => void,
  ) => currentTarget.addEventListener(name, does, { signal: watching.signal, passive: false })
  let isHeld = false
  let hasMoved = false
  const timer = setTimeout(() => {
    isHeld = true
    drag.hold()
  }, HOLD_MS)
  watching.signal.addEventListener('abort', () => clearTimeout(timer))

  listen('touchmove', event => {
    const [now] = event.touches
    if (!now || event.touches.length > 1) return
    const isAway = Math.hypot(now.clientX - clientX, now.clientY - clientY) > STRAY
    if (!isHeld) return isAway && watching.abort() // the person scrolls
    event.preventDefault()
    hasMoved ||= isAway
    if (hasMoved) drag.over(document.elementFromPoint(now.clientX, now.clientY), now.clientX, now.clientY)
  })
  listen('touchend', event => {
    watching.abort()
    if (!isHeld) return
    event.preventDefault() // it does not open as well
    if (hasMoved) drag.drop()
    else drag.stay(clientX, clientY)
  })
  listen('touchcancel', () => {
    watching.abort()
    if (isHeld) drag.cancel()
  })
  // What the browser makes of a finger that stays.
  for (const name of ['contextmenu', 'dragstart'] as const)
    listen(name, event => {
      event.preventDefault()
      event.stopPropagation()
    })
}
