import { type CSSProperties, type ReactNode, startTransition, useEffect, useRef, useState } from 'react'
import { followSight } from '#client/ui/viewport/followSight.ts'

const rowsAtOnce = 30
/** So few are drawn at once: to look first where they are would take longer. */
const few = 10

interface RowBlocksProps<Row> {
  rows: readonly Row[]
  /** They have just been opened, so that somebody is looking. */
  isExpected: boolean
  children: (row: Row) => ReactNode
}

/** Any number of equally high rows, of which only those near the window are drawn. */
export function RowBlocks<Row>({ rows, isExpected, children }: RowBlocksProps<Row>) {
  const blocks = Array.from({ length: Math.ceil(rows.length / rowsAtOnce) }, (_, at) =>
    rows.slice(at * rowsAtOnce, (at + 1) * rowsAtOnce),
  )
  return blocks.map((block, at) => (
    <Block key={at} count={block.length} isExpected={(isExpected && at === 0) || rows.length <= few}>
      {() => block.map(children)}
    </Block>
  ))
}

interface BlockProps {
  count: number
  isExpected: boolean
  children: () => ReactNode
}

function Block({ count, isExpected, children }: BlockProps) {
  const block = useRef<HTMLDivElement>(null)
  const [isNear, setIsNear] = useState(isExpected)
  useEffect(() => {
    const element = block.current!
    return followSight(
      element,
      ({ isIntersecting }) => {
        // The row that somebody has chosen, or drags, stays where it is.
        const isInUse = element.contains(document.activeElement) || !!element.querySelector('[data-hierarchy-dragging]')
        startTransition(() => setIsNear(isIntersecting || isInUse)) // scrolling goes before
      },
      { rootMargin: '100%' },
    )
  }, [])
  return (
    <div
      ref={block}
      className={isNear ? 'tree-rows' : 'tree-absent-rows'}
      style={isNear ? undefined : ({ '--rows': count } as CSSProperties)}
    >
      {isNear && children()}
    </div>
  )
}
