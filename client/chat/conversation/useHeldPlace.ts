import { type RefObject, useLayoutEffect } from 'react'

/** The first of these, which stand below one another, that reaches below a line. */
function firstBelow(elements: HTMLCollection, line: number) {
  let [start, end] = [0, elements.length]
  while (start < end) {
    const middle = (start + end) >> 1
    if (elements[middle]!.getBoundingClientRect().bottom > line) end = middle
    else start = middle + 1
  }
  return elements[start]
}

/**
 * What somebody reads stays where it is, whatever is added above and below. The stream begins at its end (column-reverse),
 * so that it stays there by itself.
 */
export function useHeldPlace(scroller: RefObject<HTMLElement | null>) {
  useLayoutEffect(() => {
    const stream = scroller.current!
    const content = stream.firstElementChild!
    let held: { element: Element; top: number } | undefined

    function note() {
      const isAtEnd = stream.scrollTop > -2
      const element = isAtEnd ? undefined : firstBelow(content.children, stream.getBoundingClientRect().top)
      held = element && { element, top: element.getBoundingClientRect().top }
    }
    const observer = new ResizeObserver(() => {
      if (held?.element.isConnected) stream.scrollTop += held.element.getBoundingClientRect().top - held.top
      note()
    })
    observer.observe(content)
    stream.addEventListener('scroll', note, { passive: true })
    return () => {
      observer.disconnect()
      stream.removeEventListener('scroll', note)
    }
  }, [scroller])
}
