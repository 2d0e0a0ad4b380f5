import './RowTable.css'
import type { ReactNode } from 'react'
import { ChevronDownGlyph } from '#client/ui/kit/glyphs.tsx'

interface RowGroupProps {
  label: string
  /** Shows the label. */
  title: ReactNode
  count: ReactNode
  isFolded: boolean
  onFold: () => void
  /** Stand at the end of the heading while somebody points at the group. */
  tools?: ReactNode
  children: ReactNode
}

/** Some of the rows of a `RowTable` under a heading that folds them. */
export function RowGroup({ label, title, count, isFolded, onFold, tools, children }: RowGroupProps) {
  return (
    <section className="row-group" aria-label={label}>
      <h2 className="row-group-head">
        <button type="button" aria-expanded={!isFolded} onClick={onFold}>
          <ChevronDownGlyph className="row-group-fold" />
          {title}
          <span className="row-group-count">{count}</span>
        </button>
        {tools && <span className="row-group-tools">{tools}</span>}
      </h2>
      {children}
    </section>
  )
}
