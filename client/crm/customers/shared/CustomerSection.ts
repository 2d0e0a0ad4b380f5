import type { ComponentType } from 'react'
import type { RecordOf } from '#common/core/records.ts'

export interface CustomerSectionProps {
  /** The canonical profile: what is added belongs to that. */
  customer: RecordOf<'CrmCustomer'>
  /** All of the customer, that one first: what is shown may belong to any of them. */
  profiles: RecordOf<'CrmCustomer'>[]
  /** The person may change them, and they are not archived. */
  canEdit: boolean
}

/**
 * A section of the page of a customer, below their records. It is the default export of a file `….customer.ts`, wherever that lies in
 * the client:
 *
 *     // client/crm/consent/consent.customer.ts
 *     export default { key: 'consent', order: 20, load: () => import('#client/crm/consent/ConsentPanel.tsx') } satisfies CustomerSection
 *
 * It draws itself as a `RecordBlock`, in one line while it is empty.
 */
export interface CustomerSection {
  key: string
  /** Its place among the others. */
  order: number
  load: () => Promise<{ default: ComponentType<CustomerSectionProps> }>
}
