import { type MouseEvent, useEffect, useEffectEvent, useRef } from 'react'
import { gestureAxis, isSwipeFling, watchSwipeCancel } from '#client/ui/swipes/swipes.ts'

interface InboxDetailDragHandleProps {
  label: string
  onClose: () => void
}

/** Whoever pulls this far wants it closed: an eighth of the sheet, within reason. */
const closingDistance = (height: number) => Math.min(72, Math.max(48, height * 0.12))
const SHORTEST_FLICK = 32

/** Pulls the sheet down until it closes. An empty place in the toolbar below it does the same. */
export function InboxDetailDragHandle({ label, onClose }: InboxDetailDragHandleProps) {
  const handle = useRef<HTMLButtonElement>(null)
  const wasMoved = useRef(false)
  const close = useEffectEvent(onClose)

  useEffect(() => {
    const bar = handle.current!
    const sheet = bar.closest<HTMLElement>('[data-inbox-detail-popup]')!
    const listening = new AbortController()
    const { signal } = listening
    let drag: { pointer: number; x: number; y: number; time: number; distance: number; isPull: boolean } | undefined
    let stopWatching = () => {}

    function end() {
      stopWatching()
      drag = undefined
      delete sheet.dataset.sheetDragging
      sheet.style.translate = ''
    }
    function cancel() {
      wasMoved.current = true
      if (drag) end()
    }
    function start(event: PointerEvent) {
      const target = event.target as Element
      const isOnBar = bar.contains(target)
      const isOnToolbar =
        !!target.closest('.inbox-ui-detail-toolbar') &&
        !target.closest('button, a, input, textarea, [contenteditable], [role="button"]')
      if (drag || !event.isPrimary || event.button || !(isOnBar || isOnToolbar)) return
      const { pointerId, clientX, clientY, timeStamp } = event
      drag = { pointer: pointerId, x: clientX, y: clientY, time: timeStamp, distance: 0, isPull: false }
      wasMoved.current = !isOnBar
      stopWatching = watchSwipeCancel(cancel)
      sheet.dataset.sheetDragging = 'true'
      bar.setPointerCapture(pointerId)
      if (isOnToolbar) event.preventDefault()
    }
    function move({ pointerId, clientX, clientY }: PointerEvent) {
      if (drag?.pointer !== pointerId) return
      const [across, down] = [clientX - drag.x, clientY - drag.y]
      if (Math.max(Math.abs(across), Math.abs(down)) > 6) wasMoved.current = true
      if (!drag.isPull) {
        const axis = gestureAxis(across, down)
        if (!axis) return
        if (axis === 'x' || down <= 0) return cancel()
        drag.isPull = true
      }
      drag.distance = Math.max(0, down)
      sheet.style.translate = `0 ${drag.distance}px`
    }
    function finish(event: PointerEvent) {
      move(event)
      if (drag?.pointer !== event.pointerId) return
      const { distance, time } = drag
      end()
      const isFlick = distance >= SHORTEST_FLICK && isSwipeFling(distance, event.timeStamp - time)
      if (isFlick || distance >= closingDistance(sheet.offsetHeight)) close()
    }
    sheet.addEventListener('pointerdown', start, { signal, capture: true })
    bar.addEventListener('pointermove', move, { signal })
    bar.addEventListener('pointerup', finish, { signal })
    bar.addEventListener('pointercancel', cancel, { signal })
    return () => {
      listening.abort()
      if (drag) end()
    }
  }, [])

  return (
    <button
      ref={handle}
      type="button"
      aria-label={label}
      data-mobile-pull-refresh-ignore="true"
      className="inbox-detail-handle"
      onClick={({ detail }: MouseEvent) => (!detail || !wasMoved.current) && onClose()}
    >
      <span aria-hidden />
    </button>
  )
}
