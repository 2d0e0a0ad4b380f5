import { type RefObject, useLayoutEffect, useRef, useState } from 'react'
import { flushSync } from 'react-dom'

const followed = new Map<Element, (entry: IntersectionObserverEntry) => void>()
let sight: IntersectionObserver | undefined

/** One observer serves all parts: hundreds of them would each measure the page again in every frame. */
function followNear(part: Element, onChange: (entry: IntersectionObserverEntry) => void) {
  sight ??= new IntersectionObserver(
    entries => {
      for (const entry of entries) followed.get(entry.target)?.(entry)
    },
    { rootMargin: '100%', scrollMargin: '100%' }, // most lists scroll within a part of the page
  )
  followed.set(part, onChange)
  sight.observe(part)
  return () => {
    followed.delete(part)
    sight!.unobserve(part)
  }
}

interface Turn {
  /** Whether the part is to be drawn, or else emptied. */
  draws: boolean
  /** From the middle of the window, when it came near: to measure again would have the browser lay out the page. */
  distance: number
  take: () => void
}

const turns = new Map<Element, Turn>()
let frame = 0

const always = { current: true }

/** So long the parts of one frame may take. The browser needs about as long again to lay them out and paint them. */
const PATIENCE_MS = 4
/** While something comes near, so many others wait to be emptied. */
const MOST_GOING = 20

/** What is nearest is drawn first. Otherwise what has waited longest is emptied. */
function findNext() {
  const waiting = [...turns]
  const coming = waiting.filter(([, { draws }]) => draws)
  if (coming.length && waiting.length - coming.length <= MOST_GOING)
    return coming.reduce((one, other) => (other[1].distance < one[1].distance ? other : one))
  return waiting.find(([, { draws }]) => !draws)
}

/** All at once would hold the scrolling up. One is always taken, however busy the machine is, so that the others get their turn. */
function takeNext() {
  frame = 0
  const end = performance.now() + PATIENCE_MS
  for (let next = findNext(); next; next = performance.now() < end ? findNext() : undefined) {
    const [part, { take }] = next
    turns.delete(part)
    if (turns.size) frame ||= requestAnimationFrame(takeNext)
    flushSync(take) // what waits for React would come together with the next ones
  }
}

function isInSight(element: Element) {
  const { top, bottom } = element.getBoundingClientRect()
  return top <= window.innerHeight && bottom > Math.max(top, 0)
}

/**
 * Whether a part of a long page is near enough to be drawn, and how high it was when it last was: some of it may have been open.
 * Each frame takes only so many as leave the scrolling smooth, and those that people only pass by stay as they are.
 *
 * `isInUse` tells whether something that somebody does in there would be lost. Then it stays, however far they look around.
 * What is in sight from the beginning is there at once, all of it while the page `isNew`, and one part later on.
 */
export function useDrawnNear<Part extends HTMLElement>(
  isInUse: (part: Element) => boolean,
  isNew: Readonly<RefObject<boolean>> = always,
) {
  const part = useRef<Part>(null)
  const [isNear, setIsNear] = useState(false)
  const [height, setHeight] = useState<number>()
  useLayoutEffect(() => {
    const element = part.current!
    // The observer answers only after an empty page has been seen.
    const isSeen = element.childElementCount > 0 || ((isNew.current || !frame) && isInSight(element))
    if (isSeen) frame ||= requestAnimationFrame(takeNext)
    setIsNear(isSeen)
    let isDrawn = isSeen
    const unfollow = followNear(element, ({ isIntersecting, boundingClientRect }) => {
      turns.delete(element)
      if (isIntersecting === isDrawn) return
      const { top, bottom, height } = boundingClientRect
      const take = () => {
        if (!isIntersecting && isInUse(element)) return
        isDrawn = isIntersecting
        setIsNear(isDrawn)
        if (!isDrawn) setHeight(height)
      }
      turns.set(element, { draws: isIntersecting, distance: Math.abs(top + bottom - window.innerHeight), take })
      frame ||= requestAnimationFrame(takeNext)
    })
    return () => {
      unfollow()
      turns.delete(element)
    }
  }, [isInUse, isNew])
  return { part, isNear, height }
}
