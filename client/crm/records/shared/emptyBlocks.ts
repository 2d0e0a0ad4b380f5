import { createContext, use, useLayoutEffect, useState } from 'react'

/** Where the parts of a page stand that hold nothing yet: below all others, also for the keyboard and whoever hears the page. */
export interface EmptyBlocks {
  /** For those with which people begin every day. */
  daily: HTMLElement | null
  /** For all others, which are folded: their names say what is there. */
  folded: HTMLElement | null
  /** Hears what the folded ones are called, in their order. */
  noteNames: (names: string[]) => void
  /** Something has come into one of them. */
  unfold: () => void
}
export const EmptyBlocksContext = createContext<EmptyBlocks | null>(null)

/** From where each of them comes, and what it is called. */
const known = new WeakMap<Element, { title: string; origin: Element }>()

interface EmptyBlock {
  title: string
  isDaily: boolean
  isEmpty: boolean
  /** Stands where it would be otherwise. */
  origin: HTMLElement | null
}

/**
 * A place for one of them, among the others as they would follow each other on the page. Missing while it holds something, and where the page
 * has no such place.
 */
export function useEmptyPlace({ title, isDaily, isEmpty, origin }: EmptyBlock) {
  const { daily, folded, noteNames } = use(EmptyBlocksContext) ?? {}
  const all = isDaily ? daily : folded
  const [own] = useState(() => document.createElement('div'))
  useLayoutEffect(() => {
    if (!isEmpty || !all || !origin) return
    const tell = () => all === folded && noteNames?.([...all.children].map(block => known.get(block)!.title))
    known.set(own, { title, origin })
    const isAfter = (other: Element) =>
      !!(origin.compareDocumentPosition(known.get(other)!.origin) & Node.DOCUMENT_POSITION_FOLLOWING)
    all.insertBefore(own, [...all.children].find(isAfter) ?? null)
    tell()
    return () => {
      own.remove()
      tell()
    }
  }, [isEmpty, all, folded, noteNames, origin, own, title])
  return isEmpty && all && origin ? own : undefined
}
