import './LongList.css'
import { type CSSProperties, memo, type ReactNode, useCallback, useEffect, useRef } from 'react'
import { useDrawnNear } from '#client/ui/viewport/useDrawnNear.ts'

const rowsAtOnce = 10
/** From so many blocks before the end on, the next page is read. */
const blocksAhead = 10

interface LongListProps<Row> {
  rows: readonly Row[]
  /** The height of a row that was never drawn, as CSS has it. */
  rowHeight?: string
  /** Is called when the last rows come near. */
  onNearEnd?: () => void
  /** What lies around some of the rows. */
  as?: 'div' | 'ul'
  /** A function that stays the same spares the rows that did too. */
  children: (row: Row) => ReactNode
}

/** Any number of rows, of which only those near the window are drawn. */
export function LongList<Row>({ rows, onNearEnd, children, ...look }: LongListProps<Row>) {
  const blocks = Array.from({ length: Math.ceil(rows.length / rowsAtOnce) }, (_, at) =>
    rows.slice(at * rowsAtOnce, (at + 1) * rowsAtOnce),
  )
  return blocks.map((block, at) => (
    <Block key={at} rows={block} onNear={at >= blocks.length - blocksAhead ? onNearEnd : undefined} {...look}>
      {children}
    </Block>
  ))
}

interface BlockProps extends Pick<LongListProps<never>, 'rowHeight' | 'as' | 'children'> {
  rows: readonly unknown[]
  onNear?: () => void
}

/** Of a long list most blocks are the same when more rows arrive, or one of them changes. */
const isSameBlock = (one: BlockProps, other: BlockProps) =>
  one.onNear === other.onNear &&
  one.children === other.children &&
  one.rows.length === other.rows.length &&
  one.rows.every((row, at) => row === other.rows[at])

const Block = memo(function Block({
  rows,
  rowHeight = 'var(--rd-row-h)',
  onNear,
  as: Tag = 'div',
  children,
}: BlockProps) {
  /** A row that goes away while it is dragged could not be dropped any more. */
  const isDragged = useRef(false)
  const isInUse = useCallback((block: Element) => isDragged.current || block.contains(document.activeElement), [])
  const { part, isNear, height } = useDrawnNear<HTMLDivElement & HTMLUListElement>(isInUse)
  useEffect(() => {
    if (isNear) onNear?.()
  }, [isNear, onNear])
  return (
    <Tag
      ref={part}
      className="long-list-block"
      style={{ '--room': height ? `${height}px` : `calc(${rows.length} * ${rowHeight})` } as CSSProperties}
      onDragStart={() => (isDragged.current = true)}
      onDragEnd={() => (isDragged.current = false)}
    >
      {isNear && (rows as never[]).map(children)}
    </Tag>
  )
}, isSameBlock)
