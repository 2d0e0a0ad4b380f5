import type { ReactNode } from 'react'
import { BadgeNumber } from '#client/ui/kit/Badge.tsx'

interface TaskSectionProps {
  title: string
  count?: number
  /** Icon buttons at the end of its head. */
  actions?: ReactNode
  children: ReactNode
}

/** A part of an open task under a heading, such as its description. */
export function TaskSection({ title, count, actions, children }: TaskSectionProps) {
  return (
    <section aria-label={title} className="task-section">
      <header className="task-section-head">
        <h3>{title}</h3>
        {count !== undefined && <BadgeNumber>{count}</BadgeNumber>}
        {actions && <span className="task-section-tools">{actions}</span>}
      </header>
      {children}
    </section>
  )
}
