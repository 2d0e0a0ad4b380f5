import { createContext, use, useLayoutEffect, useState } from 'react'

/** Where the parts of a page stand that hold nothing yet: below all others, also for the keyboard and whoever hears the page. */
export const EmptyBlocksContext = createContext<HTMLElement | null>(null)

/** From where each of them comes. */
const origins = new WeakMap<Element, Element>()

/**
 * A place for one of them, among the others as they would follow each other on the page. `origin` stands where it would be otherwise. Missing
 * while it holds something, and where the page has no such place.
 */
export function useEmptyPlace(isEmpty: boolean, origin: HTMLElement | null) {
  const all = use(EmptyBlocksContext)
  const [own] = useState(() => document.createElement('div'))
  useLayoutEffect(() => {
    if (!isEmpty || !all || !origin) return
    origins.set(own, origin)
    const isAfter = (other: Element) =>
      !!(origin.compareDocumentPosition(origins.get(other)!) & Node.DOCUMENT_POSITION_FOLLOWING)
    all.insertBefore(own, [...all.children].find(isAfter) ?? null)
    return () => own.remove()
  }, [isEmpty, all, origin, own])
  return isEmpty && all && origin ? own : undefined
}
