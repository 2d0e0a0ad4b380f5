import { runMotion } from '#client/ui/motion/runMotion.ts'
import {
  gestureAxis,
  isInEdgeBackZone,
  isSwipeFling,
  SWIPE_COMMIT_DISTANCE,
  SWIPE_SETTLE_SPRING,
  watchSwipeCancel,
} from '#client/ui/swipes/swipes.ts'
import { MOBILE_LAYER_STATE_KEY } from '#client/ui/viewport/mobileLayerHistory.ts'

const ignored = '[data-edge-back-ignore=true], .call-stage, input[type=range], [role=slider]'

const layers = '[role=dialog], [role=alertdialog], [role=menu]'

/** Also from the first page, if something lies over it. */
function canGoBack() {
  const state = (window.history.state ?? {}) as { idx?: number; [MOBILE_LAYER_STATE_KEY]?: object }
  return (state.idx ?? 0) > 0 || !!state[MOBILE_LAYER_STATE_KEY]
}

/**
 * A swipe from the edge of a phone's screen pulls the page aside, or what lies over it, and goes back. Where the phone itself
 * knows this gesture, it takes the finger away, and everything returns to its place. Answers how to stop.
 */
export function followEdgeSwipe(page: HTMLElement, isRtl: boolean) {
  const connections = new AbortController()
  const { signal } = connections
  /** A finger that scrolls would wait for whoever may hold it back: so this listens only to one that began at the edge. */
  let following: AbortController | undefined
  let surface = page
  let swipe: { x: number; y: number; sign: 1 | -1; at: number; travel: number; isEngaged: boolean } | null = null

  const shift = (travel: number) => (surface.style.translate = travel ? `${travel}px 0` : '')
  const clear = () => {
    shift(0)
    delete surface.dataset.edgeBackDragging
  }
  function settle() {
    if (swipe?.isEngaged) {
      runMotion(surface, { x: swipe.travel * swipe.sign }, { x: 0 }, SWIPE_SETTLE_SPRING)
      clear()
    }
    swipe = null
    following?.abort()
  }

  const start = ({ touches, target }: TouchEvent) => {
    settle()
    const [touch] = touches
    if (touches.length !== 1 || !canGoBack() || !(target instanceof Element) || target.closest(ignored)) return
    const { clientX: x, clientY: y } = touch!
    if (!isInEdgeBackZone(x, { isRtl })) return
    const isOnPage = page.contains(target) && !target.closest(layers)
    surface = (!isOnPage && [...document.querySelectorAll<HTMLElement>(layers)].at(-1)) || page
    swipe = { x, y, sign: x < window.innerWidth / 2 ? 1 : -1, at: Date.now(), travel: 0, isEngaged: false }
    following = new AbortController()
    const listening = { signal: following.signal, capture: true, passive: false }
    window.addEventListener('touchmove', move, listening) // from the first move on, or the browser no longer asks
  }
  const move = (event: TouchEvent) => {
    const [touch] = event.touches
    if (!swipe || !touch) return
    if (event.touches.length > 1) return settle()
    const travel = (touch.clientX - swipe.x) * swipe.sign
    if (!swipe.isEngaged) {
      const axis = gestureAxis(travel, touch.clientY - swipe.y)
      if (!axis) return
      if (axis === 'y' || travel <= 0) return settle()
      swipe.isEngaged = true
      surface.dataset.edgeBackDragging = 'true'
    }
    if (event.cancelable) event.preventDefault()
    swipe.travel = Math.min(window.innerWidth, Math.max(0, travel))
    shift(swipe.travel * swipe.sign)
  }
  const end = () => {
    following?.abort()
    if (!swipe?.isEngaged) return settle()
    const isMeant = swipe.travel >= SWIPE_COMMIT_DISTANCE || isSwipeFling(swipe.travel, Date.now() - swipe.at)
    if (!isMeant) return settle()
    swipe = null
    window.history.back()
    requestAnimationFrame(() => requestAnimationFrame(clear)) // by then the other page is there
  }
  window.addEventListener('touchstart', start, { signal, capture: true, passive: true })
  window.addEventListener('touchend', end, { signal, capture: true, passive: true })
  const unwatch = watchSwipeCancel(settle)
  return () => {
    connections.abort()
    following?.abort()
    unwatch()
    clear()
  }
}
