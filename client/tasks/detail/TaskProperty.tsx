import type { ReactNode } from 'react'

/** One row among the properties of an open task. What is inside fills the cell, and is a button if it can be changed. */
export function TaskProperty({ label, children }: { label: string; children: ReactNode }) {
  return (
    <div className="task-property">
      {/* People name their own fields, in any script: a long name is cut at its end. */}
      <dt title={label} className="pe-sm">
        <span
          dir="auto"
          className="block truncate max-md:line-clamp-2 max-md:whitespace-normal ltr:text-left rtl:text-right"
        >
          {label}
        </span>
      </dt>
      <dd>{children}</dd>
    </div>
  )
}
