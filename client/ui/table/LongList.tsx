import './LongList.css'
import {
  type CSSProperties,
  memo,
  type ReactNode,
  type RefObject,
  useCallback,
  useEffect,
  useRef,
  useState,
} from 'react'
import { useDrawnNear } from '#client/ui/viewport/useDrawnNear.ts'
import { useIsPrinting } from '#client/ui/viewport/useIsPrinting.ts'

const rowsAtOnce = 5
/** So many blocks lie in a stretch. Far from the window it is empty itself, so that a list may have any length. */
const blocksAtOnce = 40
/** From so many blocks before the end on, the next page is read. */
const blocksAhead = 20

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
  const isEmpty = !rows.length
  const isNew = useRef(true)
  useEffect(() => {
    const frame = requestAnimationFrame(() => (isNew.current = isEmpty))
    return () => cancelAnimationFrame(frame)
  }, [isEmpty])
  return inPieces(rows, rowsAtOnce * blocksAtOnce).map((stretch, at) => {
    const endsFrom = Math.max(last - at * blocksAtOnce, 0)
    return (
      <Stretch
        key={at}
        rows={stretch}
        endsFrom={endsFrom}
        onNear={endsFrom < blocksAtOnce ? onNearEnd : undefined}
        isNew={isNew}
        {...look}
      >
        {children}
      </Stretch>
    )
  })
}

interface PartProps extends Pick<LongListProps<never>, 'rowHeight' | 'as' | 'children'> {
  rows: readonly unknown[]
  onNear?: () => void
  /** Of a stretch: the first block that calls `onNear`. */
  endsFrom?: number
  /** Nobody has seen the list yet: what is in sight is drawn all at once. */
  isNew: RefObject<boolean>
}

/** Most parts of a long list are the same when more rows arrive, or one of them changes. */
const isSamePart = (one: PartProps, other: PartProps) =>
  one.onNear === other.onNear &&
  (!one.onNear || one.endsFrom === other.endsFrom) &&
  one.children === other.children &&
  one.rows.length === other.rows.length &&
  one.rows.every((row, at) => row === other.rows[at])

/** A part of the list, which keeps its room while it is empty. */
function usePart({ rows, rowHeight = 'var(--rd-row-h)', isNew }: PartProps) {
  /** A row that goes away while it is dragged could not be dropped any more. */
  const isDragged = useRef(false)
  const isInUse = useCallback((part: Element) => isDragged.current || part.contains(document.activeElement), [])
  const { part, isNear, height } = useDrawnNear<HTMLDivElement & HTMLUListElement>(isInUse, isNew)
  const [known, setKnown] = useState({ height, rowHeight })
  if (height !== known.height) setKnown({ height, rowHeight: `${height! / rows.length}px` })
  const isPrinting = useIsPrinting()
  return {
    isNear,
    isDrawn: isNear || isPrinting,
    rowHeight: known.rowHeight,
    props: {
      ref: part,
      style: { '--room': `calc(${rows.length} * ${known.rowHeight})` } as CSSProperties,
      onDragStart: () => void (isDragged.current = true),
      onDragEnd: () => void (isDragged.current = false),
    },
  }
}

const Stretch = memo(function Stretch(stretch: PartProps) {
  const { rows, onNear, endsFrom = 0, ...look } = stretch
  const { isDrawn, rowHeight, props } = usePart(stretch)
  return (
    <div className="long-list-part" {...props}>
      {isDrawn &&
        inPieces(rows, rowsAtOnce).map((block, at) => (
          <Block
            key={at}
            {...look}
            rows={block}
            onNear={at >= endsFrom ? onNear : undefined}
            rowHeight={rowHeight} // together they are as high as before
          />
        ))}
    </div>
  )
}, isSamePart)

const Block = memo(function Block(block: PartProps) {
  const { rows, onNear, as: Tag = 'div', children } = block
  const { isNear, isDrawn, props } = usePart(block)
  useEffect(() => {
    if (isNear) onNear?.()
  }, [isNear, onNear])
  return (
    <Tag className="long-list-part" {...props}>
      {isDrawn && (rows as never[]).map(children)}
    </Tag>
  )
}, isSamePart)
