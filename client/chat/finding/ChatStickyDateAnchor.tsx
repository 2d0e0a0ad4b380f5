/*
 * Shows the day of the topmost visible message over the stream while somebody scrolls. A scroll
 * event asks for one look in the next frame, which finds that message, takes its date from the
 * view and shows the label until scrolling has paused for a while.
 */
import './ChatStickyDateAnchor.css'
import { useEffect, useRef, useState } from 'react'
import type { MessageWindow } from '#client/chat/conversation/createMessageWindow.ts'
import { firstBelow } from '#client/chat/shared/stream/holdPlace.ts'
import { useDays } from '#client/chat/shared/stream/useDays.ts'

const LINGER_MS = 1200

/** The id of the message that stands at the upper edge. */
function findTopMessage(stream: Element) {
  // The line lies 6 pixels below the edge, so a message with only a sliver left in view is passed
  // over: with the edge at 100, one that ends at 106 is skipped and one that ends at 107 counts.
  const line = stream.getBoundingClientRect().top + 6
  let part: Element | null = firstBelow(stream.firstElementChild!.children, line) ?? null
  // A part may hold no message that reaches below the line, so the search goes on through the
  // parts after it.
  for (; part; part = part.nextElementSibling)
    for (const message of part.querySelectorAll<HTMLElement>('[data-chat-message-id]'))
      if (message.getBoundingClientRect().bottom > line) return message.dataset.chatMessageId
}

/** While somebody scrolls through a conversation, it says on which day they are. It stands over the stream. */
export default function ChatStickyDateAnchor({ view }: { view: MessageWindow }) {
  const { dayOf, dayName } = useDays()
  const label = useRef<HTMLTimeElement>(null)
  const [date, setDate] = useState('')
  const [isScrolling, setIsScrolling] = useState(false)

  useEffect(() => {
    const stream = label.current!.closest('.chat-stream')!
    let frame = 0
    let timer: ReturnType<typeof setTimeout>
    function look() {
      frame = 0
      const top = view.getSnapshot().find(findTopMessage(stream) ?? '')
      // Without a known message the label keeps what it last showed.
      if (!top) return
      setDate(top.created_date)
      setIsScrolling(true)
      // Each look starts the wait again, so the label goes only after `LINGER_MS` without one.
      clearTimeout(timer)
      timer = setTimeout(() => setIsScrolling(false), LINGER_MS)
    }
    // Scroll events can come faster than frames. A frame that is still pending is kept, and `look`
    // sets it back to 0 so that the next event can ask again.
    const lookSoon = () => (frame ||= requestAnimationFrame(look))
    stream.addEventListener('scroll', lookSoon, { passive: true })
    return () => {
      stream.removeEventListener('scroll', lookSoon)
      cancelAnimationFrame(frame)
      clearTimeout(timer)
    }
  }, [view])

  return (
    <time
      ref={label}
      aria-hidden // the day stands among the messages too
      className="chat-sticky-day"
      dateTime={date && dayOf(date)}
      data-shown={isScrolling || undefined}
    >
      {date && dayName(date)}
    </time>
  )
}
