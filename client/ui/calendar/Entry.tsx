import './entries.css'
import type { DragEvent, ReactNode } from 'react'
import type { EntryPart, EntryTone, HoursPart, Moving } from '#client/ui/calendar/CalendarEntry.ts'
import { useText } from '#client/ui/calendar/copy.ts'
import { classNames } from '#client/ui/kit/classNames.ts'

export const MOVING_KEYS =
  'Press Space to pick up, use the arrow keys to move, and Space to drop. Press Escape to cancel.'

interface EntryProps {
  title: string
  tone: EntryTone
  /** Stands in the place of its coloured mark, such as the ring of a task. */
  mark?: ReactNode
  /** When it begins and ends, as people read it. What takes whole days has neither. */
  time?: string
  till?: string
  /** With whom or where it is. */
  note?: string
  /** Where it stands: on a day of a month, or within the hours of one. */
  part: Partial<EntryPart> | HoursPart
  isPast?: boolean
  /** The person has not said whether they come. */
  isUnanswered?: boolean
  /** It is about to be made. */
  isDraft?: boolean
  canMove?: boolean
  /** Where it is moved by whoever draws it. */
  moving?: Moving
  onOpen?: (element: HTMLElement) => void
  /** What can be done with it where it stands. */
  children?: ReactNode
}

/** An entry of a calendar: a line on a day of a month, or a card as high as it is long. */
export function Entry({
  title,
  tone,
  mark,
  time,
  till,
  note,
  part,
  isPast,
  isUnanswered,
  isDraft,
  canMove,
  moving,
  onOpen,
  children,
}: EntryProps) {
  const t = useText()
  const isInHours = 'height' in part
  const shape = isInHours ? part.height : part.isWhole ? 'whole' : part.isLine ? 'day' : 'row'
  return (
    <div
      data-shape={shape}
      data-tone={tone}
      className={classNames(
        'entry',
        isInHours ? 'entry--hours' : 'entry--day',
        !isInHours && part.goesBack && 'goes-back',
        !isInHours && part.goesOn && 'goes-on',
        isPast && 'is-past',
        isUnanswered && 'is-unanswered',
        isDraft && 'is-draft',
        part.isOpen && 'is-open',
        (moving?.isHeld || (isInHours && part.isHeld)) && 'is-held',
      )}
    >
      <button
        type="button"
        title={title} // often there is no room for all of it
        // oxlint-disable-next-line jsx-a11y/role-supports-aria-props -- every role has it by now
        aria-description={canMove ? t(MOVING_KEYS) : undefined}
        aria-expanded={part.isOpen}
        onClick={event => onOpen?.(event.currentTarget)}
        {...(moving &&
          canMove && {
            draggable: true,
            onDragStart(event: DragEvent) {
              event.dataTransfer.effectAllowed = 'move'
              event.dataTransfer.setData('text/plain', title)
              moving.onHold(true)
            },
            onDragEnd: () => moving.onHold(false),
            onTouchStart: moving.onTouch,
            onKeyDown: moving.onKeyDown,
            onBlur: moving.onBlur,
          })}
      >
        {mark || <i className="entry-mark" />}
        <b dir="auto" className="ltr:text-left rtl:text-right">
          {title}
        </b>
        {time && (
          <span className="entry-time">
            {time}
            {till && <span className="entry-till"> – {till}</span>}
          </span>
        )}
        {note && <span className="entry-note">{note}</span>}
      </button>
      {children && <span className="entry-tools">{children}</span>}
    </div>
  )
}
