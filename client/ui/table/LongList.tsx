import './LongList.css'
import { type CSSProperties, memo, type ReactNode, useCallback, useEffect, useRef } from 'react'
import { useDrawnNear } from '#client/ui/viewport/useDrawnNear.ts'

const rowsAtOnce = 10
/** So many blocks lie in a stretch. What changes in one has the browser look at no other, however long the list is. */
const blocksAtOnce = 20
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

const inPieces = <Row,>(rows: readonly Row[], size: number) =>
  Array.from({ length: Math.ceil(rows.length / size) }, (_, at) => rows.slice(at * size, (at + 1) * size))

/** Any number of rows, of which only those near the window are drawn. */
export function LongList<Row>({ rows, onNearEnd, children, ...look }: LongListProps<Row>) {
  const last = Math.ceil(rows.length / rowsAtOnce) - blocksAhead
  return inPieces(rows, rowsAtOnce * blocksAtOnce).map((stretch, at) => {
    const endsFrom = Math.max(last - at * blocksAtOnce, 0)
    return (
      <Stretch
        key={at}
        rows={stretch}
        endsFrom={endsFrom}
        onNear={endsFrom < blocksAtOnce ? onNearEnd : undefined}
        {...look}
      >
        {children}
      </Stretch>
    )
  })
}

interface BlockProps extends Pick<LongListProps<never>, 'rowHeight' | 'as' | 'children'> {
  rows: readonly unknown[]
  onNear?: () => void
  /** Of a stretch: the first block that calls `onNear`. */
  endsFrom?: number
}

/** Of a long list most blocks are the same when more rows arrive, or one of them changes. */
const isSameBlock = (one: BlockProps, other: BlockProps) =>
  one.onNear === other.onNear &&
  (!one.onNear || one.endsFrom === other.endsFrom) &&
  one.children === other.children &&
  one.rows.length === other.rows.length &&
  one.rows.every((row, at) => row === other.rows[at])

const roomOf = (rows: readonly unknown[], rowHeight = 'var(--rd-row-h)') => `calc(${rows.length} * ${rowHeight})`

const Stretch = memo(function Stretch({ rows, onNear, endsFrom = 0, children, ...look }: BlockProps) {
  return (
    <div className="long-list-stretch" style={{ '--stretch': roomOf(rows, look.rowHeight) } as CSSProperties}>
      {inPieces(rows, rowsAtOnce).map((block, at) => (
        <Block key={at} rows={block} onNear={at >= endsFrom ? onNear : undefined} {...look}>
          {children}
        </Block>
      ))}
    </div>
  )
}, isSameBlock)

const Block = memo(function Block({ rows, rowHeight, onNear, as: Tag = 'div', children }: BlockProps) {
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
      style={{ '--room': height ? `${height}px` : roomOf(rows, rowHeight) } as CSSProperties}
      onDragStart={() => (isDragged.current = true)}
      onDragEnd={() => (isDragged.current = false)}
    >
      {isNear && (rows as never[]).map(children)}
    </Tag>
  )
}, isSameBlock)
