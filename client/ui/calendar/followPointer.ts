import type { PointerEvent as ReactPointerEvent } from 'react'
import { keepClick } from '#client/ui/kit/keepClick.ts'

/** So far a pointer may stray before it takes something along, in pixels. */
const STRAY = 4
/** So near the edge of what scrolls, it scrolls on, so many pixels in each frame. */
const [EDGE, SPEED] = [28, 8]

interface PointerDrag {
  /** Where the pointer is, in the window. */
  move: (x: number, y: number) => void
  drop: () => void
  cancel: () => void
}

/** Takes something along with a pressed pointer until that lets go, and scrolls where it comes to an edge. Escape gives up. */
export function followPointer(
  { clientX, clientY, pointerId }: ReactPointerEvent,
  scroller: HTMLElement,
  { move, drop, cancel }: PointerDrag,
) {
  const following = new AbortController()
  const { signal } = following
  let isMoving = false
  let [x, y] = [clientX, clientY]
  let frame = 0

  function scrollOn() {
    const { top, bottom } = scroller.getBoundingClientRect()
    const step = y < top + EDGE ? -SPEED : y > bottom - EDGE ? SPEED : 0
    if (step) {
      scroller.scrollTop += step
      move(x, y)
    }
    frame = requestAnimationFrame(scrollOn)
  }
  signal.addEventListener('abort', () => cancelAnimationFrame(frame))

  const listen = <Name extends keyof WindowEventMap>(name: Name, does: (event: WindowEventMap[Name]) => void) =>
    window.addEventListener(name, does, { signal, capture: true })
  listen('pointermove', event => {
    if (event.pointerId !== pointerId) return
    ;[x, y] = [event.clientX, event.clientY]
    if (!isMoving) {
      if (Math.hypot(x - clientX, y - clientY) < STRAY) return
      isMoving = true
      keepClick() // it does not open as well
      getSelection()?.removeAllRanges()
      scrollOn()
    }
    move(x, y)
  })
  listen('pointerup', () => {
    following.abort()
    if (isMoving) drop()
  })
  const giveUp = () => {
    following.abort()
    if (isMoving) cancel()
  }
  listen('pointercancel', giveUp)
  listen('keydown', event => {
    if (event.key !== 'Escape') return
    event.stopPropagation()
    giveUp()
  })
}
