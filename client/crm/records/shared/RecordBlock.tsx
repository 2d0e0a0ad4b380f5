import '#client/crm/records/shared/RecordBlock.css'
import { type ReactNode, useState } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'

interface RecordBlockProps {
  title: string
  /** How many there are. */
  count?: ReactNode
  /** What can be done with it, at the end of its line. */
  actions?: ReactNode
  /** Nobody knows yet how long it is: until then all that follows on the page of a record keeps out of sight, rather than move. */
  isWaiting?: boolean
  /** Missing while there is nothing: then it takes one line. */
  children?: ReactNode
}

/** A part of the page of a record or a customer, under its name. */
export function RecordBlock({ title, count, actions, isWaiting = false, children }: RecordBlockProps) {
  const { language } = useLanguage()
  // What was in sight once stays, also while the same is read again.
  const [wasKnown, setWasKnown] = useState(!isWaiting)
  if (!isWaiting && !wasKnown) setWasKnown(true)
  return (
    <section className="record-block" aria-label={title} data-waiting={wasKnown ? undefined : true}>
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
