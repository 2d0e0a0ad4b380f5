/*
 * Turns dragging, double clicks and keys on the separator into new widths. It keeps no width
 * itself: each change goes to onResize, and the owner hands the result back as a prop. Only a drag
 * needs memory, a ref holding where it began.
 */
import { type KeyboardEvent, type PointerEvent, useRef } from 'react'
import { useText } from '#client/shell/frame/copy.ts'
import { fitContextSidebarWidth, limitSidebarWidth, measureLabels } from '#client/shell/frame/sidebarWidth.ts'
import { toPageUnits } from '#client/ui/viewport/pageZoom.ts'

interface SidebarEdgeProps {
  width: number
  /** 0 for the usual width. */
  onResize: (width: number) => void
}

/** The line between sidebar and page: dragged it makes room, and a double click makes all names whole. */
export function SidebarEdge({ width, onResize }: SidebarEdgeProps) {
  const t = useText()
  // Null when no drag is under way, which is how drag tells a pointer merely passing over.
  const start = useRef<{ x: number; width: number } | null>(null)
  const directionOf = (element: Element) => (getComputedStyle(element).direction === 'rtl' ? -1 : 1)

  const fit = (edge: Element) => onResize(fitContextSidebarWidth(width, measureLabels(edge.parentElement!)))
  const begin = (event: PointerEvent<HTMLElement>) => {
    if (event.button !== 0) return
    // With the capture the moves keep arriving here when the pointer leaves the narrow line.
    event.currentTarget.setPointerCapture(event.pointerId)
    start.current = { x: event.clientX, width }
  }
  const drag = ({ clientX, currentTarget }: PointerEvent<HTMLElement>) => {
    if (!start.current) return
    // From right to left the signs turn: 30 page units to the left are -30 * -1, so the sidebar
    // grows by 30.
    const way = toPageUnits(clientX - start.current.x) * directionOf(currentTarget)
    // Reckoned from the width at the start, not the current one. Each move holds the whole way
    // since then, so adding it to the current width would count it repeatedly.
    onResize(limitSidebarWidth(start.current.width + way))
  }
  const end = () => (start.current = null)
  const moveByKey = (event: KeyboardEvent<HTMLElement>) => {
    const edge = event.currentTarget
    const steps: Record<string, () => void> = {
      // The arrows move the line the way they point. At a width of 240, right asks for 256, or for
      // 224 from right to left.
      ArrowRight: () => onResize(limitSidebarWidth(width + 16 * directionOf(edge))),
      ArrowLeft: () => onResize(limitSidebarWidth(width - 16 * directionOf(edge))),
      Enter: () => fit(edge),
      Home: () => onResize(0),
    }
    // Other keys, such as Tab, keep their usual effect.
    if (!steps[event.key]) return
    event.preventDefault()
    steps[event.key]!()
  }
  return (
    <div
      // oxlint-disable-next-line jsx-a11y/prefer-tag-over-role -- a line that moves is a control, and no <hr>
      role="separator"
      // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex
      tabIndex={0}
      aria-orientation="vertical"
      aria-label={t('Width of the sidebar')}
      aria-valuenow={width}
      aria-valuemin={limitSidebarWidth(1)}
      aria-valuemax={limitSidebarWidth(10_000)}
      data-tooltip={t('Drag to resize. Double-click to fit the names.')}
      className="rd-os-sidebar-edge"
      onPointerDown={begin}
      onPointerMove={drag}
      onPointerUp={end}
      onPointerCancel={end}
      onDoubleClick={event => fit(event.currentTarget)}
      onKeyDown={moveByKey}
    />
  )
}
