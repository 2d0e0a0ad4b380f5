import { toPageUnits } from '#client/ui/viewport/pageZoom.ts'
import { WIDGET_ROWS, type WidgetSize, widgetColumnSpan } from '#common/dashboards/simple/widgets.ts'

/** Whoever moves less far than this has only pressed. */
const SLOP = 6
const EDGE = 52
const SCROLL_STEP = 11

interface Pointer {
  clientX: number
  clientY: number
}

/** Follows a pressed pointer until it lets go. All that can end it otherwise takes it back. */
function follow(pressed: PointerEvent, on: { move: (to: Pointer) => void; end: () => void; cancel: () => void }) {
  const control = pressed.currentTarget as HTMLElement
  const listening = new AbortController()
  const { signal } = listening
  const stop = (finish: () => void) => () => {
    if (signal.aborted) return
    listening.abort()
    if (control.hasPointerCapture(pressed.pointerId)) control.releasePointerCapture(pressed.pointerId)
    finish()
  }
  const cancel = stop(on.cancel)
  control.setPointerCapture(pressed.pointerId)
  control.addEventListener('pointermove', on.move, { signal })
  control.addEventListener('pointerup', stop(on.end), { signal })
  control.addEventListener('pointercancel', cancel, { signal })
  control.addEventListener('lostpointercapture', cancel, { signal })
  window.addEventListener('keydown', event => event.key === 'Escape' && (event.stopPropagation(), cancel()), {
    signal,
    capture: true,
  })
}

interface MoveHandlers {
  /** It is far enough from where it was. */
  start: () => void
  /** On the place of another, or on none. */
  drop: (target: string | undefined) => void
  /** Is called in any case, after that. */
  end: () => void
}

/**
 * Lets a widget follow the pointer. Nothing is drawn anew and nothing measured meanwhile: the places of the others are known
 * from the start, and the widget moves by its transform alone.
 */
export function moveByPointer(pressed: PointerEvent, place: HTMLElement, { start, drop, end }: MoveHandlers) {
  const card = place.firstElementChild as HTMLElement
  const scroller = place.closest('.rd-os-page') ?? document.documentElement
  const others: { id: string; element: HTMLElement; box: DOMRect }[] = []
  let bounds = new DOMRect()
  let scrolledFrom = 0
  let pointer: Pointer = pressed
  let frame = 0
  let target: (typeof others)[number] | undefined

  function begin() {
    scrolledFrom = scroller.scrollTop
    bounds =
      scroller === document.documentElement
        ? new DOMRect(0, 0, innerWidth, innerHeight)
        : scroller.getBoundingClientRect()
    for (const element of place.parentElement!.querySelectorAll<HTMLElement>(':scope > [data-widget-place]'))
      if (element !== place)
        others.push({ id: element.dataset.widgetPlace!, element, box: element.getBoundingClientRect() })
    start()
    frame = requestAnimationFrame(draw)
  }

  function draw() {
    const { clientX: x, clientY: y } = pointer
    const step = y > bounds.bottom - EDGE ? SCROLL_STEP : y < bounds.top + EDGE ? -SCROLL_STEP : 0
    if (step) scroller.scrollTop += step
    const scrolled = scroller.scrollTop - scrolledFrom
    const [across, down] = [x - pressed.clientX, y - pressed.clientY + scrolled].map(length => toPageUnits(length))
    card.style.transform = `translate(${across}px, ${down}px)`
    const below = others.find(
      ({ box }) => x >= box.left && x <= box.right && y + scrolled >= box.top && y + scrolled <= box.bottom,
    )
    if (below !== target) {
      if (target) delete target.element.dataset.target
      if (below) below.element.dataset.target = 'true'
      target = below
    }
    frame = requestAnimationFrame(draw)
  }

  function finish(isDropped: boolean) {
    if (!frame) return
    cancelAnimationFrame(frame)
    if (target) delete target.element.dataset.target
    if (isDropped) drop(target?.id)
    end()
  }

  follow(pressed, {
    move: to => {
      pointer = { clientX: to.clientX, clientY: to.clientY }
      const distance = Math.hypot(to.clientX - pressed.clientX, to.clientY - pressed.clientY)
      if (!frame && distance >= SLOP) begin()
    },
    end: () => finish(true),
    cancel: () => finish(false),
  })
}

interface SizeHandlers {
  /** What it has now. */
  size: WidgetSize
  isPhone: boolean
  resize: (size: WidgetSize) => void
  end: () => void
}

const nearest = (options: readonly number[], wanted: number) =>
  options.reduce((best, length, at) => (Math.abs(length - wanted) < Math.abs(options[best]! - wanted) ? at : best), 0) +
  1

/** Lets a corner of a widget follow the pointer, in the steps that there are. */
export function resizeByPointer(
  pressed: PointerEvent,
  place: HTMLElement,
  { size, isPhone, resize, end }: SizeHandlers,
) {
  const board = place.parentElement!
  const { columnGap, direction, gridAutoRows } = getComputedStyle(board)
  const gap = Number.parseFloat(columnGap)
  const column = (board.clientWidth + gap) / 6
  const row = (Number.parseFloat(gridAutoRows) || 44) + gap
  const widths = (isPhone ? [1, 2] : [1, 2, 3]).map(width => widgetColumnSpan(width, isPhone) * column - gap)
  const heights = WIDGET_ROWS.map(rows => rows * row - gap)
  const turn = direction === 'rtl' ? -1 : 1
  let now = size

  function change(next: WidgetSize) {
    if (next.width === now.width && next.height === now.height) return
    now = next
    resize(next)
  }
  follow(pressed, {
    move: ({ clientX, clientY }) =>
      change({
        width: nearest(widths, widths[size.width - 1]! + turn * toPageUnits(clientX - pressed.clientX)),
        height: nearest(heights, heights[size.height - 1]! + toPageUnits(clientY - pressed.clientY)),
      }),
    end,
    cancel: () => {
      change(size)
      end()
    },
  })
}
