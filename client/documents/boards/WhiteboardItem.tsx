/*
 * Draws one element of a whiteboard in one of three forms: plain content for those who may only
 * look, a text field while it is written in, and otherwise a button that can be dragged, resized
 * and driven by keys. A drag runs from begin through follow to end; on the way the box is kept
 * here, and the parent hears of it once, when the pointer is let go. Arrow keys use the same
 * limits as a drag but report each step at once. Selection and writing belong to the parent, which
 * passes them back in as props.
 */
import { type CSSProperties, type KeyboardEvent, type PointerEvent, useEffect, useRef, useState } from 'react'
import { useText } from '#client/documents/boards/copy.ts'
import { pageZoomFactor } from '#client/ui/viewport/pageZoom.ts'
import { LONGEST_PART } from '#common/documents/boards/boardContent.ts'
import type { WhiteboardElement } from '#common/documents/boards/records.ts'

type Box = Pick<WhiteboardElement, 'x' | 'y' | 'w' | 'h'>

interface WhiteboardItemProps {
  element: WhiteboardElement
  plane: { width: number; height: number }
  /** The person may look at it only. */
  isFixed: boolean
  isSelected: boolean
  isWriting: boolean
  onSelect: (id: string) => void
  onWrite: (id: string) => void
  onChange: (id: string, patch: Partial<WhiteboardElement>, about?: string) => void
  onRemove: (id: string) => void
}

const SMALLEST = 40
const STEP = 10
/** A press that trembles is no drag. */
const TREMBLE = 4

/**
 * Where the limits cross, the lower one wins, as it is applied last.
 */
const between = (least: number, value: number, most: number) => Math.max(least, Math.min(value, most))
const steps: Record<string, readonly [x: number, y: number] | undefined> = {
  ArrowLeft: [-STEP, 0],
  ArrowRight: [STEP, 0],
  ArrowUp: [0, -STEP],
  ArrowDown: [0, STEP],
}

/** A note or a shape, which is moved, resized and written in where it lies. */
export function WhiteboardItem(props: WhiteboardItemProps) {
  const { element, plane, isFixed, isSelected, isWriting, onSelect, onWrite, onChange, onRemove } = props
  const { id, type, shape, textRich = '', style = {} } = element
  const t = useText()
  const button = useRef<HTMLButtonElement>(null)
  // Where the press began, in client pixels, and with which pointer. It is a ref because nothing
  // drawn depends on it.
  const drag = useRef<{ pointer: number; x: number; y: number; isResizing: boolean; scale: number }>(null)
  // The box during a drag, and undefined at other times, when the element's own box counts.
  const [dragged, setDragged] = useState<Box>()
  const box = dragged ?? element

  // Whatever selects it, the keys that come next are for it.
  useEffect(() => {
    // A text field has its own focus, and a button that was clicked already has it.
    if (!isSelected || isWriting || document.activeElement === button.current) return
    // Focus alone might make the browser jump, so the scrolling is left to the next line, which
    // moves no further than needed.
    button.current?.focus({ preventScroll: true })
    button.current?.scrollIntoView({ block: 'nearest', inline: 'nearest' })
  }, [isSelected, isWriting])

  // Reckons from the stored element, so x and y are the whole way since the press and not the last
  // bit of it. On a plane 1000 wide, an element at 100 with a width of 200 stops at 800 when moved
  // by 900, and grows to 900 when resized by 900.
  function moved(x: number, y: number, isResizing: boolean): Box {
    const { width, height } = plane
    const { x: left, y: top, w, h } = element
    if (isResizing)
      return {
        x: left,
        y: top,
        w: Math.round(between(SMALLEST, w + x, Math.max(SMALLEST, width - left))),
        h: Math.round(between(SMALLEST, h + y, Math.max(SMALLEST, height - top))),
      }
    return {
      x: Math.round(between(0, left + x, Math.max(0, width - w))),
      y: Math.round(between(0, top + y, Math.max(0, height - h))),
      w,
      h,
    }
  }

  function begin(event: PointerEvent<HTMLElement>, isResizing = false) {
    if (!event.isPrimary || event.button !== 0) return
    // With a finger one looks around, and moves only what is selected.
    if (event.pointerType !== 'touch' || isSelected) {
      // Moves and the release keep coming here even when the pointer leaves the item.
      event.currentTarget.setPointerCapture(event.pointerId)
      drag.current = {
        pointer: event.pointerId,
        x: event.clientX,
        y: event.clientY,
        isResizing,
        scale: pageZoomFactor(),
      }
    }
    // A finger that presses may be about to scroll, so touch selects with the click that follows a
    // tap.
    if (event.pointerType !== 'touch') onSelect(id)
  }
  function follow({ pointerId, clientX, clientY }: PointerEvent) {
    const now = drag.current
    // Also true when no drag is under way, as undefined equals no pointer id.
    if (now?.pointer !== pointerId) return
    // The plane may be zoomed: 30 client pixels at a scale of 1.5 are 20 on the plane.
    const [x, y] = [(clientX - now.x) / now.scale, (clientY - now.y) / now.scale]
    // A way of 2 and 2 is still a tremble, 3 and 2 starts the drag. Once started, short ways count
    // too, so that one can go back to the beginning.
    if (dragged || Math.abs(x) + Math.abs(y) > TREMBLE) setDragged(moved(x, y, now.isResizing))
  }
  function end({ pointerId }: PointerEvent, isKept = true) {
    if (drag.current?.pointer !== pointerId) return
    drag.current = null
    // Without dragged it was a mere press, which changes nothing.
    if (isKept && dragged) onChange(id, dragged)
    setDragged(undefined)
  }
  const dragging = {
    onPointerMove: follow,
    onPointerUp: (event: PointerEvent) => end(event),
    // A drag that the browser breaks off is dropped, and the item returns to its old place.
    onPointerCancel: (event: PointerEvent) => end(event, false),
  }

  function press(event: KeyboardEvent) {
    const step = steps[event.key]
    // The label names the kind of change and the element, so repeated steps of one kind carry the
    // same one.
    if (step) onChange(id, moved(...step, event.shiftKey), `${event.shiftKey ? 'size' : 'place'} of ${id}`)
    else if (event.key === 'Delete' || event.key === 'Backspace') onRemove(id)
    else if (event.key === 'Enter' || event.key === 'F2') onWrite(id)
    else if (event.key === 'Escape') onSelect('')
    else {
      // Whoever types at once writes in it: the letter goes into the text field that takes the place of this.
      if (event.key.length === 1 && event.key !== ' ' && !event.ctrlKey && !event.metaKey && !event.altKey) onWrite(id)
      // Leaves before preventDefault, so Tab, Space, shortcuts and typed letters keep their usual
      // effect.
      return
    }
    // Keeps arrows from scrolling the view, and Enter from also clicking the button.
    event.preventDefault()
  }

  const place: CSSProperties = { left: box.x, top: box.y, width: box.w, height: box.h }
  const look = {
    'data-type': type,
    'data-shape': shape,
    'data-selected': isSelected || undefined,
    style: { ...place, ...coloursOf(style) },
  }
  const name = type === 'sticky' ? t('Sticky') : shape === 'ellipse' ? t('Circle') : t('Rectangle')
  if (isFixed)
    return (
      <div
        role={textRich ? undefined : 'img'}
        aria-label={textRich ? undefined : name}
        className="whiteboard-item"
        {...look}
      >
        <span dir="auto">{textRich}</span>
      </div>
    )
  if (isWriting)
    return (
      <textarea
        // oxlint-disable-next-line jsx-a11y/no-autofocus -- the person has just asked to write
        autoFocus
        dir="auto"
        aria-label={type === 'sticky' ? t('Text of the sticky note') : t('Text of the shape')}
        maxLength={LONGEST_PART}
        className="whiteboard-item"
        {...look}
        value={textRich}
        onFocus={event => event.target.select()}
        onChange={event => onChange(id, { textRich: event.target.value }, `text of ${id}`)}
        onBlur={() => onWrite('')}
        onKeyDown={event => {
          // During composition Escape belongs to the input method and must not close the field.
          if (event.key !== 'Escape' || event.nativeEvent.isComposing) return
          event.stopPropagation()
          onWrite('')
        }}
      />
    )
  return (
    <>
      <button
        ref={button}
        type="button"
        aria-label={textRich ? `${name}: ${textRich}` : name}
        aria-pressed={isSelected}
        className="whiteboard-item"
        {...look}
        onPointerDown={event => begin(event)}
        {...dragging}
        onClick={() => onSelect(id)}
        onFocus={event => event.target.matches(':focus-visible') && onSelect(id)}
        onDoubleClick={() => onWrite(id)}
        onKeyDown={press}
      >
        <span dir="auto">{textRich}</span>
      </button>
      {isSelected && (
        <span
          aria-hidden
          className="whiteboard-handle"
          style={{ left: box.x + box.w, top: box.y + box.h }}
          onPointerDown={event => begin(event, true)}
          {...dragging}
        />
      )}
    </>
  )
}

/** The names that boards keep mean our own colours, which fit both themes. */
const colours: Record<string, string | undefined> = { black: 'var(--rd-text)', yellow: 'var(--whiteboard-yellow)' }

function coloursOf({ color, stroke, fill }: NonNullable<WhiteboardElement['style']>) {
  // A name without an entry, such as transparent, is used as the CSS colour it is.
  const known = (name?: string) => name && (colours[name] ?? name)
  return { '--item-colour': known(color ?? fill), '--item-stroke': known(stroke) } as CSSProperties
}
