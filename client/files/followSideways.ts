import type { PointerEvent as Press } from 'react'
import { isSwipeFling, SWIPE_COMMIT_DISTANCE } from '#client/ui/swipes/swipes.ts'

/** A finger that pushes what is shown to a side wants the next one. `go` hears whether it went to the left. */
export function followSideways(event: Press<HTMLElement>, go: (isLeft: boolean) => void) {
  const { currentTarget: area, pointerType, clientX: start, timeStamp } = event
  const shown = area.firstElementChild
  if (pointerType !== 'touch' || !(shown instanceof HTMLElement)) return
  const following = new AbortController()
  const { signal } = following
  area.addEventListener(
    'pointermove',
    ({ clientX }: PointerEvent) => (shown.style.translate = `${clientX - start}px`),
    { signal },
  )
  for (const type of ['pointerup', 'pointercancel'] as const)
    area.addEventListener(
      type,
      ({ clientX, timeStamp: end }: PointerEvent) => {
        following.abort()
        shown.style.translate = ''
        const way = clientX - start
        const isMeant = Math.abs(way) > SWIPE_COMMIT_DISTANCE || isSwipeFling(Math.abs(way), end - timeStamp)
        if (type === 'pointerup' && isMeant) go(way < 0)
      },
      { signal },
    )
}
