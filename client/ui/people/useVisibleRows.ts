import { type RefObject, useLayoutEffect, useState } from 'react'

/** Before anything was measured. */
const usualHeight = 40
/** What is ready above and below, for quick fingers. */
const spare = 6

/**
 * Draws just the rows that can be seen: all rows are equally high, and lie in `rows`, which lies in the `scroller`. Answers
 * which they are, the space that the others leave, and how to bring one into view.
 */
export function useVisibleRows(
  scroller: RefObject<HTMLElement | null>,
  rows: RefObject<HTMLElement | null>,
  count: number,
) {
  const [view, setView] = useState({ top: 0, last: 20, height: usualHeight })

  useLayoutEffect(() => {
    const element = scroller.current
    if (!element) return
    const measure = () => {
      const height = rows.current?.firstElementChild?.getBoundingClientRect().height || usualHeight
      const above = element.scrollTop - offsetIn(element, rows.current)
      const top = Math.max(0, Math.round(above / height))
      const last = Math.ceil((above + (element.clientHeight || 10 * usualHeight)) / height) + spare
      setView(view => (view.top === top && view.last === last && view.height === height ? view : { top, last, height }))
    }
    measure()
    element.addEventListener('scroll', measure, { passive: true })
    return () => element.removeEventListener('scroll', measure)
  }, [scroller, rows, count])

  const { height } = view
  const top = Math.min(view.top, count)
  const first = Math.max(0, top - spare)
  const last = Math.min(view.last, count)
  return {
    /** The first that somebody sees, or more than half of it. */
    top,
    first,
    last,
    style: { paddingBlockStart: first * height, paddingBlockEnd: (count - last) * height },
    reveal(index: number) {
      const element = scroller.current
      if (!element) return
      const top = index * height + offsetIn(element, rows.current)
      const bottom = top + height - element.clientHeight
      if (top < element.scrollTop) element.scrollTo({ top: index === 0 ? 0 : top })
      else if (bottom > element.scrollTop) element.scrollTo({ top: bottom })
    },
  }
}

const offsetIn = (scroller: HTMLElement, rows: HTMLElement | null) =>
  rows ? rows.getBoundingClientRect().top - scroller.getBoundingClientRect().top + scroller.scrollTop : 0
