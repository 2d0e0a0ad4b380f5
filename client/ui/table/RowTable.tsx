import './RowTable.css'
import { type ComponentProps, type CSSProperties, useLayoutEffect, useRef, useState } from 'react'
import { classNames } from '#client/ui/kit/classNames.ts'
import { followRows } from '#client/ui/table/followRows.ts'

interface RowTableProps extends ComponentProps<'div'> {
  /** The columns of the grid, as CSS has them. */
  tracks: string
  wrapsText?: boolean
}

/** Holds a `RowHead` and rows, or `RowGroup`s around these. The arrow keys lead through it. */
export function RowTable({ tracks, wrapsText, className, ...props }: RowTableProps) {
  return (
    <div
      className={classNames('row-table', wrapsText && 'row-table--wraps', className)}
      style={{ '--row-columns': tracks } as CSSProperties}
      {...followRows}
      {...props}
    />
  )
}

/** How wide a table is, in steps of ten pixels: by that it chooses its columns. */
export function useTableWidth() {
  const ref = useRef<HTMLDivElement>(null)
  const [width, setWidth] = useState(Infinity)
  useLayoutEffect(() => {
    const table = ref.current!
    // Larger text takes more room: what counts is the width beside it.
    const measure = () => {
      const scale = Number(getComputedStyle(table).getPropertyValue('--rd-scale-factor')) || 1
      setWidth(Math.round(table.clientWidth / scale / 10) * 10)
    }
    measure()
    const observer = new ResizeObserver(measure)
    observer.observe(table)
    document.addEventListener('ririda:font-scale-changed', measure)
    return () => {
      observer.disconnect()
      document.removeEventListener('ririda:font-scale-changed', measure)
    }
  }, [])
  return { ref, width }
}
