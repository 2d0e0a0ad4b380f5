import './SwipeToReply.css'
import { type RefObject, useEffect, useEffectEvent, useRef } from 'react'
import { useText } from '#client/chat/lateCopy.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { RiridaReply } from '#client/ui/icons/RiridaReply.ts'
import { runMotion } from '#client/ui/motion/runMotion.ts'
import {
  gestureAxis,
  isInEdgeBackZone,
  isSwipeFling,
  SWIPE_ACTION_WIDTH,
  SWIPE_SETTLE_SPRING,
  watchSwipeCancel,
} from '#client/ui/swipes/swipes.ts'
import { directionOf } from '#common/core/text/language.ts'

interface SwipeToReplyProps {
  scroller: RefObject<HTMLElement | null>
  onReply: (messageId: string) => void
}

/** Whoever pushes a message aside, with a finger or a trackpad, answers it. The mark says so as soon as letting go is enough. */
export default function SwipeToReply({ scroller, onReply }: SwipeToReplyProps) {
  const t = useText()
  const { language } = useLanguage()
  const isRtl = directionOf(language) === 'rtl'
  const mark = useRef<HTMLDivElement>(null)
  const reply = useEffectEvent(onReply)
  useEffect(
    () => followReplySwipe(scroller.current!, mark.current!, { isRtl, reply: id => reply(id) }),
    [scroller, isRtl],
  )
  return (
    <div ref={mark} className="chat-reply-mark" style={{ width: 0 }} aria-hidden>
      <span>
        <RiridaReply size={18} />
        {t('Reply')}
      </span>
    </div>
  )
}

/** These want the finger themselves. */
const ignored =
  'input, textarea, select, video, audio, [contenteditable=true], [role=slider], [role=dialog], [data-swipe-reply-ignore=true]'
const WHEEL_ENDS_MS = 140
const CLICKS_MS = 400
const MOST_BEYOND = 28

/** Further than it has to go, a message follows only slowly. */
const shownTravel = (travel: number) =>
  travel <= SWIPE_ACTION_WIDTH
    ? Math.max(0, travel)
    : SWIPE_ACTION_WIDTH + Math.min(MOST_BEYOND, (travel - SWIPE_ACTION_WIDTH) * 0.3)

interface Swipe {
  id: string
  /** What moves. */
  line: HTMLElement
  /** 1: to the right. Nothing as long as it could become something else. */
  sign?: 1 | -1
  travel: number
  finger?: { id: number; x: number; y: number; at: number }
}

function followReplySwipe(
  stream: HTMLElement,
  mark: HTMLElement,
  { isRtl, reply }: { isRtl: boolean; reply: (messageId: string) => void },
) {
  const following = new AbortController()
  const { signal } = following
  let swipe: Swipe | undefined
  let wheeling: ReturnType<typeof setTimeout> | undefined
  let endedAt = -Infinity

  function begin({ target }: Event): Swipe | undefined {
    const line = (target as Element).closest<HTMLElement>('.chat-bubble-line:not([data-selected])')
    const id = line?.querySelector<HTMLElement>('[data-chat-message-id]')?.dataset.chatMessageId
    return line && id && !(target as Element).closest(ignored) ? { id, line, travel: 0 } : undefined
  }
  const isArmed = () => !!swipe && swipe.travel >= SWIPE_ACTION_WIDTH

  function paint({ line, sign = 1 }: Swipe, travel: number) {
    line.style.translate = travel ? `${travel * sign}px` : ''
    mark.style.width = `${travel}px`
    mark.dataset.armed = String(isArmed())
  }
  function engage(next: Swipe, sign: 1 | -1) {
    const [row, frame] = [next.line.getBoundingClientRect(), stream.parentElement!.getBoundingClientRect()]
    const inner = getComputedStyle(stream)
    const height = Math.min(72, Math.max(44, row.height))
    mark.style.height = `${height}px`
    mark.style.top = `${row.top + (row.height - height) / 2 - frame.top}px`
    mark.style.left = sign > 0 ? inner.paddingLeft : ''
    mark.style.right = sign > 0 ? '' : inner.paddingRight
    next.sign = sign
    swipe = next
  }
  function move(travel: number) {
    const wasArmed = isArmed()
    swipe!.travel = shownTravel(travel)
    paint(swipe!, swipe!.travel)
    if (swipe!.finger && isArmed() && !wasArmed) navigator.vibrate?.(8)
  }
  function end(isMeant = false) {
    clearTimeout(wheeling)
    wheeling = undefined
    const done = swipe
    swipe = undefined
    if (!done?.sign) return
    endedAt = performance.now()
    runMotion(done.line, { x: done.travel * done.sign }, { x: 0 }, SWIPE_SETTLE_SPRING)
    paint(done, 0)
    if (isMeant && done.line.isConnected) reply(done.id)
  }

  const options = { signal, passive: true }
  stream.addEventListener(
    'pointerdown',
    event => {
      end()
      const { pointerType, isPrimary, clientX: x, clientY: y, pointerId: id, timeStamp: at } = event
      if (pointerType === 'mouse' || !isPrimary || isInEdgeBackZone(x, { isRtl })) return
      swipe = begin(event)
      if (swipe) swipe.finger = { id, x, y, at }
    },
    options,
  )
  stream.addEventListener(
    'pointermove',
    ({ pointerId, clientX, clientY }) => {
      const { finger, sign } = swipe ?? {}
      if (!swipe || finger?.id !== pointerId) return
      const across = clientX - finger.x
      if (!sign) {
        const axis = gestureAxis(across, clientY - finger.y)
        if (!axis) return
        if (axis === 'y' || (across < 0 && !isRtl) || !getSelection()?.isCollapsed) return end()
        engage(swipe, across > 0 ? 1 : -1)
      }
      move(across * swipe.sign!)
    },
    options,
  )
  stream.addEventListener(
    'pointerup',
    ({ pointerId, timeStamp }) => {
      if (swipe?.finger?.id === pointerId) end(isArmed() || isSwipeFling(swipe.travel, timeStamp - swipe.finger.at))
    },
    options,
  )
  stream.addEventListener('pointercancel', () => end(), options)

  let pushed = 0
  stream.addEventListener(
    'wheel',
    event => {
      const { deltaX, deltaY, deltaMode, ctrlKey } = event
      if (swipe?.finger || ctrlKey) return
      if (Math.abs(deltaY) >= Math.abs(deltaX)) {
        if (swipe && Math.abs(deltaY) > 2 * Math.abs(deltaX)) end(isArmed())
        return
      }
      if (!swipe) {
        const next = deltaX < 0 || isRtl ? begin(event) : undefined
        if (!next) return
        pushed = 0
        engage(next, deltaX < 0 ? 1 : -1)
      }
      event.preventDefault() // the page does not go back meanwhile
      pushed = Math.max(0, pushed - deltaX * swipe!.sign! * (deltaMode === WheelEvent.DOM_DELTA_LINE ? 16 : 1))
      move(pushed)
      clearTimeout(wheeling)
      wheeling = setTimeout(() => end(isArmed()), WHEEL_ENDS_MS)
    },
    { signal, passive: false },
  )
  stream.addEventListener(
    'click',
    event => {
      if (performance.now() - endedAt > CLICKS_MS) return
      event.preventDefault()
      event.stopPropagation()
    },
    { signal, capture: true },
  )
  const unwatch = watchSwipeCancel(() => end())
  return () => {
    end()
    following.abort()
    unwatch()
  }
}
