import type { ReactNode } from 'react'

/** One row among the properties of an open task. What is inside fills the cell, and is a button if it can be changed. */
export function TaskProperty({ label, children }: { label: string; children: ReactNode }) {
  return (
    <div className="task-property">
      <dt>{label}</dt>
      <dd>{children}</dd>
    </div>
  )
}
