import '#client/crm/operations/operations.css'
import type { ReactNode } from 'react'

/** Something that is promised or has come of it, at the end of the line on which its name stands. In a `dl`. */
export const ServiceFact = ({ name, children }: { name: string; children: ReactNode }) => (
  <div className="service-fact">
    <dt>{name}</dt>
    <dd>{children}</dd>
  </div>
)
