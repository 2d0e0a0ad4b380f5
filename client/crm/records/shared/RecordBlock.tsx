import '#client/crm/records/shared/RecordBlock.css'
import type { ReactNode } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'

interface RecordBlockProps {
  title: string
  /** How many there are. */
  count?: ReactNode
  /** What can be done with it, at the end of its line. */
  actions?: ReactNode
  /** Missing while there is nothing: then it takes one line. */
  children?: ReactNode
}

/** A part of the page of a record or a customer, under its name. */
export function RecordBlock({ title, count, actions, children }: RecordBlockProps) {
  const { language } = useLanguage()
  return (
    <section className="record-block" aria-label={title}>
      <header>
        <h2>{title}</h2>
        {!!count && (
          <span className="record-count">{typeof count === 'number' ? count.toLocaleString(language) : count}</span>
        )}
        {actions && <div className="record-block-actions">{actions}</div>}
      </header>
      {children}
    </section>
  )
}
