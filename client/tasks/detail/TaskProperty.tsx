import type { ReactNode } from 'react'
import { classNames } from '#client/ui/kit/classNames.ts'

interface TaskPropertyProps {
  label: string
  /** Stands small below it. */
  note?: string
  /** It says nothing yet, and most tasks never need it: it shows with all properties. */
  isSpare?: boolean
  children: ReactNode
}

/** One row among the properties of an open task. What is inside fills the cell, and is a button if it can be changed. */
export function TaskProperty({ label, note, isSpare, children }: TaskPropertyProps) {
  return (
    <div
      className={classNames('task-property', !!note && 'items-baseline')}
      data-task-property={isSpare ? 'advanced' : undefined}
    >
      {/* People name their own fields, in any script: a long name is cut at its end. */}
      <dt title={label}>
        <span
          dir="auto"
          className="block truncate max-md:line-clamp-2 max-md:whitespace-normal ltr:text-left rtl:text-right"
        >
          {label}
        </span>
        {note && <small className="block truncate">{note}</small>}
      </dt>
      <dd>{children}</dd>
    </div>
  )
}
