import '#client/crm/records/shared/CrmPaper.css'
import type { ReactNode } from 'react'

/** What is known of a record or a customer, in one or two columns: each is a `dl` of `Fact`s. */
export const CrmFacts = ({ children }: { children: ReactNode }) => <div className="crm-facts">{children}</div>

interface FactProps {
  name: string
  /** What can be done with it, for whoever reaches for it. */
  tool?: ReactNode
  children: ReactNode
}

/** A value under its name. What is not known stays empty. */
export const Fact = ({ name, tool, children }: FactProps) => (
  <div className="crm-fact">
    <dt>{name}</dt>
    <dd>
      {children}
      {tool}
    </dd>
  </div>
)
