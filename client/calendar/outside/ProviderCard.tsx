import type { ReactNode } from 'react'

interface ProviderCardProps {
  name: string
  status: string
  /** What can be done with it. */
  action?: ReactNode
  children?: ReactNode
}

/** A provider of calendars, and how it stands with it. */
export function ProviderCard({ name, status, action, children }: ProviderCardProps) {
  return (
    <section aria-label={name} className="outside-provider">
      <header>
        <div>
          <h3>{name}</h3>
          <small>{status}</small>
        </div>
        {action}
      </header>
      {children}
    </section>
  )
}
