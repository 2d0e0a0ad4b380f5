/*
 * Follows one finger on the window and turns its way down into a distance, which the indicator
 * shows. A touch passes through start, move and end, sharing the local variable pull; drop ends it
 * early. State holds only what is drawn, while pull changes at once between events. Let go far
 * enough, refresh runs onRefresh and keeps the indicator up until that is done and a short rest
 * has passed.
 */
import { useEffect, useEffectEvent, useState } from 'react'
import { dispatchAppEvent } from '#client/core/data/changes.ts'
import { useText } from '#client/shell/frame/copy.ts'
import { RiridaRefresh } from '#client/ui/icons/RiridaRefresh.ts'
import { classNames } from '#client/ui/kit/classNames.ts'
import { gestureAxis } from '#client/ui/swipes/swipes.ts'

/** From here on letting go reads everything anew. */
const PULL_REFRESH_TRIGGER_PX = 72
/**
 * The drawn distance stops here. With the drag of 0.58 a finger reaches the trigger after 124 px
 * (71.92, rounded to 72) and this limit after 193 px.
 */
const PULL_REFRESH_MAX_PX = 112
/** The page resists the finger. */
const DRAG = 0.58
const RESET_MS = 520

/** What has a use of its own for the finger. */
const ignored = '[role=dialog], [role=slider], input[type=range], .call-stage, [data-mobile-pull-refresh-ignore=true]'
/** Not what lies over the page, such as a menu. */
const isOnPage = (target: EventTarget | null): target is Element =>
  target instanceof Element && !!target.closest('.rd-os-page') && !target.closest(ignored)

/** The nearest element around this one that scrolls up and down. */
function findScrollParent(element: Element | null) {
  // Stops before the body, whose scrolling belongs to the document's own scroller returned at the
  // end.
  for (let each = element; each && each !== document.body; each = each.parentElement) {
    const isScroller = /auto|scroll|overlay/.test(getComputedStyle(each).overflowY)
    // A difference of a single pixel does not count as scrollable, since both heights are rounded.
    if (isScroller && each.scrollHeight > each.clientHeight + 1) return each
  }
  return document.scrollingElement ?? document.documentElement
}

interface Pull {
  x: number
  y: number
  scroller: Element
  distance: number
}

/** Pulled down from its top, a page of a phone shows what is new. */
export function PullToRefresh({ onRefresh }: { onRefresh: () => Promise<unknown> }) {
  const t = useText()
  const [distance, setDistance] = useState(0)
  const [isRefreshing, setIsRefreshing] = useState(false)
  // As an effect event it sees the latest props and state, though the listeners calling it are
  // attached once.
  const refresh = useEffectEvent(async () => {
    setIsRefreshing(true)
    setDistance(PULL_REFRESH_TRIGGER_PX)
    dispatchAppEvent('ririda:mobile-pull-refresh', null)
    try {
      // Whether this succeeds or fails, the reset below runs. Without it isRefreshing would stay
      // true and mayPull would refuse every later pull.
      await onRefresh()
    } finally {
      await new Promise(resolve => setTimeout(resolve, RESET_MS))
      setIsRefreshing(false)
      setDistance(0)
    }
  })
  const mayPull = useEffectEvent(() => !isRefreshing)

  useEffect(() => {
    const connections = new AbortController()
    const { signal } = connections
    let pull: Pull | null = null
    const drop = () => {
      if (pull?.distance) setDistance(0)
      pull = null
    }
    const start = ({ touches, target }: TouchEvent) => {
      // Each new touch ends the pull before it, so a second finger cancels the gesture.
      drop()
      const [touch] = touches
      if (!mayPull() || touches.length !== 1 || !isOnPage(target)) return
      const scroller = findScrollParent(target)
      if (scroller.scrollTop <= 2) pull = { x: touch!.clientX, y: touch!.clientY, scroller, distance: 0 }
    }
    const move = (event: TouchEvent) => {
      const [touch] = event.touches
      if (!pull || !touch) return
      const down = touch.clientY - pull.y
      const across = Math.abs(touch.clientX - pull.x)
      // Until something is drawn the direction is still open. A gesture that runs sideways, or
      // that other code has claimed with preventDefault, is given up until the next touch.
      if (!pull.distance) {
        const axis = gestureAxis(across, down)
        if (!axis) return
        if (axis === 'x' || down <= across || event.defaultPrevented) return drop()
      }
      if (down <= 0 || event.defaultPrevented || pull.scroller.scrollTop > 2) return drop()
      const next = Math.min(PULL_REFRESH_MAX_PX, Math.round(down * DRAG))
      // Up to 12 px of finger nothing shows (6.96, rounded to 7); 13 px give 8 and begin the pull.
      // Once begun, it may shrink below 8 again.
      if (next < 8 && !pull.distance) return
      pull.distance = next
      setDistance(next)
    }
    const end = () => {
      const isFar = !!pull && pull.distance >= PULL_REFRESH_TRIGGER_PX
      if (!isFar) return drop()
      // Cleared before refreshing, so that a touch in the meantime finds no pull to drop and
      // leaves the indicator in place.
      pull = null
      void refresh()
    }
    window.addEventListener('touchstart', start, { signal, passive: true })
    // Only looks on, or every finger that scrolls would wait for it: at the top there is nothing to scroll to. And the browser
    // leaves the gesture alone.
    window.addEventListener('touchmove', move, { signal, passive: true })
    window.addEventListener('touchend', end, { signal, passive: true })
    window.addEventListener('touchcancel', drop, { signal, passive: true })
    const { style } = document.documentElement
    // Keeps the browser's own pull to refresh from answering the same gesture. The cleanup takes
    // it back.
    style.overscrollBehaviorY = 'contain'
    return () => {
      connections.abort()
      style.overscrollBehaviorY = ''
    }
  }, [])

  // A distance of 36 gives 0.5. It reaches 1 exactly at the trigger, which is when the words
  // change to releasing.
  const progress = Math.min(1, distance / PULL_REFRESH_TRIGGER_PX)
  return (
    <output
      aria-hidden={!distance}
      className="ririda-mobile-pull-refresh"
      style={
        distance
          ? { opacity: Math.max(0.35, progress), translate: `0 ${Math.min(48, distance * 0.45)}px` }
          : { opacity: 0, translate: '0 -18px' }
      }
    >
      <RiridaRefresh size={16} className={classNames(isRefreshing && 'animate-spin')} />
      {distance > 0 &&
        (isRefreshing ? t('Refreshing') : progress === 1 ? t('Release to refresh') : t('Pull to refresh'))}
    </output>
  )
}
