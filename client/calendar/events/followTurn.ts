import type { TouchEvent } from 'react'
import { gestureAxis, isInEdgeBackZone, isSwipeFling, SWIPE_COMMIT_DISTANCE } from '#client/ui/swipes/swipes.ts'

/** A finger that pushes the days aside wants those that lie there. `turn` hears whether it went to the left. */
export function followTurn(
  { touches, currentTarget, timeStamp: since }: TouchEvent<HTMLElement>,
  turn: (isLeft: boolean) => void,
) {
  const finger = touches[0]
  const area: HTMLElement = currentTarget
  if (!finger || touches.length > 1 || isInEdgeBackZone(finger.clientX, { isRtl: document.dir === 'rtl' })) return
  const following = new AbortController()
  const { signal } = following
  const { clientX: x, clientY: y } = finger
  let isAcross = false
  area.addEventListener(
    'touchmove',
    event => {
      const [now] = event.touches
      const axis = now && event.touches.length === 1 ? gestureAxis(now.clientX - x, now.clientY - y) : 'y'
      // Somebody drags an entry, or scrolls.
      if (event.defaultPrevented || (!isAcross && axis === 'y')) following.abort()
      isAcross ||= axis === 'x'
    },
    { signal, passive: true },
  )
  area.addEventListener('touchcancel', () => following.abort(), { signal })
  area.addEventListener(
    'touchend',
    ({ changedTouches, timeStamp, defaultPrevented }) => {
      following.abort()
      const way = changedTouches[0]!.clientX - x
      const isMeant = Math.abs(way) > SWIPE_COMMIT_DISTANCE || isSwipeFling(Math.abs(way), timeStamp - since)
      if (isAcross && isMeant && !defaultPrevented) turn(way < 0)
    },
    { signal },
  )
}
