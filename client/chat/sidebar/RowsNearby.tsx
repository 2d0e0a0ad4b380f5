import { type ReactNode, startTransition, useEffect, useRef, useState } from 'react'
import { followSight } from '#client/ui/viewport/followSight.ts'

const rowsAtOnce = 25

/** What scrolls an element: the room beyond its edge counts only there. */
function scrollerOf(element: Element) {
  let around = element.parentElement
  while (around && !/auto|scroll/.test(getComputedStyle(around).overflowY)) around = around.parentElement
  return around
}

/** Many rows in blocks, of which only those near the window are drawn. */
export function RowsNearby({ children }: { children: readonly ReactNode[] }) {
  if (children.length <= 2 * rowsAtOnce) return children
  return Array.from({ length: Math.ceil(children.length / rowsAtOnce) }, (_, at) => (
    <Block key={at} rows={children.slice(at * rowsAtOnce, (at + 1) * rowsAtOnce)} isFirst={at === 0} />
  ))
}

function Block({ rows, isFirst }: { rows: ReactNode[]; isFirst: boolean }) {
  const block = useRef<HTMLDivElement>(null)
  const [isNear, setIsNear] = useState(isFirst)
  /** How high it was when it was last drawn: a section in it may be open. */
  const [height, setHeight] = useState<number>()
  useEffect(() => {
    const element = block.current!
    return followSight(
      element,
      ({ isIntersecting }) => {
        const isNeeded = isIntersecting || element.contains(document.activeElement)
        if (!isNeeded && element.childElementCount) setHeight(element.offsetHeight)
        startTransition(() => setIsNear(isNeeded)) // scrolling goes before
      },
      { root: scrollerOf(element), rootMargin: '100%' },
    )
  }, [])
  return (
    <div
      ref={block}
      style={isNear ? undefined : { height: height ?? `calc(${rows.length} * 30px * var(--rd-scale-factor))` }}
    >
      {isNear && rows}
    </div>
  )
}
