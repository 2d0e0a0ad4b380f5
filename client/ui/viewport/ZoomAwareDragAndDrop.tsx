import {
  Draggable,
  type DraggableProps,
  type DraggableProvided,
  Droppable,
  type DroppableProps,
} from '@hello-pangea/dnd'
import type { PointerEvent, TouchEvent } from 'react'
import { knownPageZoom, zoomCorrectedStyle } from '#client/ui/viewport/pageZoom.ts'

// Dragging measures on the screen, and styles are in the page's own units: see pageZoom.ts.

/** A draggable whose item stays under the pointer on a page that a style sheet enlarges. */
export function ZoomAwareDraggable({ children, ...props }: DraggableProps) {
  return (
    <Draggable {...props}>
      {(provided, ...rest) => {
        if (knownPageZoom() === 1) return children(provided, ...rest)
        const style = zoomCorrectedStyle(provided.draggableProps.style)
        const corrected: DraggableProvided = { ...provided, draggableProps: { ...provided.draggableProps, style } }
        return children(corrected, ...rest)
      }}
    </Draggable>
  )
}

const clamp = (value: number, [least, most]: [number, number]) => Math.min(Math.max(value, least), most)

type Point = Pick<Touch, 'clientX' | 'clientY'>

/** So near the edge an area scrolls, and what lies at its end is reached. */
const EDGE = 32

/**
 * An area scrolls for a card as long as its middle is in sight: there the card stays when finger or mouse go on beyond the edge, unless
 * they are where it can be dropped, too.
 */
function keepInSight(target: Element, area: Element, { clientX, clientY }: Point) {
  const card = (target.closest('[data-rfd-draggable-id]') ?? target).getBoundingClientRect()
  const ahead = { x: card.x + card.width / 2 - clientX, y: card.y + card.height / 2 - clientY }
  let frame: Element | null = area
  while (frame && !/auto|scroll/.test(getComputedStyle(frame).overflow)) frame = frame.parentElement
  const { left, right, top, bottom } = (frame ?? document.documentElement).getBoundingClientRect()
  const beside = frame?.parentElement?.querySelector(':scope > [data-drop-beside]')?.getBoundingClientRect()
  const isBeside = ({ clientX: x, clientY: y }: Point) =>
    !!beside && x >= beside.left && x <= beside.right && y >= beside.top && y <= beside.bottom
  return (point: Point): Point =>
    isBeside(point)
      ? point
      : {
          clientX: clamp(point.clientX, [left + EDGE - ahead.x, right - EDGE - ahead.x]),
          clientY: clamp(point.clientY, [top + EDGE - ahead.y, bottom - EDGE - ahead.y]),
        }
}

/**
 * A finger speaks only to what it has touched first. When a clone takes the place of that, nobody else would hear where the
 * finger goes: this passes it on.
 */
function followFinger({ target, currentTarget, nativeEvent }: TouchEvent) {
  const ended = new AbortController()
  const placeOf = keepInSight(target as Element, currentTarget, nativeEvent.touches[0]!)
  const passOn = (event: Event) => {
    if (event.type !== 'touchmove') ended.abort()
    if ((target as Element).isConnected) return
    const touches = Array.from((event as globalThis.TouchEvent).touches, placeOf)
    const copy = Object.assign(new Event(event.type, { cancelable: true }), { touches })
    if (!window.dispatchEvent(copy)) event.preventDefault()
  }
  for (const type of ['touchmove', 'touchend', 'touchcancel'])
    target.addEventListener(type, passOn, { passive: false, signal: ended.signal })
}

/** What a mouse says is heard by all of the window, so it is put right before that. */
function followMouse({ target, currentTarget, nativeEvent }: PointerEvent) {
  if (nativeEvent.pointerType !== 'mouse' || !(target as Element).closest('[data-rfd-draggable-id]')) return
  const ended = new AbortController()
  const placeOf = keepInSight(target as Element, currentTarget, nativeEvent)
  const putRight = (event: MouseEvent) => {
    if (!event.buttons) return ended.abort()
    const { clientX, clientY } = placeOf(event)
    Object.defineProperties(event, { clientX: { value: clientX }, clientY: { value: clientY } })
  }
  window.addEventListener('mousemove', putRight, { capture: true, signal: ended.signal })
}

/** A drop area that keeps a gap of the right size there. */
export function ZoomAwareDroppable({ children, ...props }: DroppableProps) {
  return (
    <Droppable {...props}>
      {(given, snapshot) => {
        const droppableProps = { ...given.droppableProps, onTouchStart: followFinger, onPointerDown: followMouse }
        const provided = props.renderClone ? { ...given, droppableProps } : given
        const zoom = knownPageZoom()
        if (zoom === 1 || !provided.placeholder) return children(provided, snapshot)
        const placeholder = (
          <div
            data-rd-drag-placeholder
            aria-hidden
            style={{ zoom: 1 / zoom, display: 'flow-root', width: 'fit-content', flexShrink: 0 }}
          >
            {provided.placeholder}
          </div>
        )
        return children({ ...provided, placeholder }, snapshot)
      }}
    </Droppable>
  )
}
