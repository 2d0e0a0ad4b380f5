import { canonicalIdOf } from '#common/crm/customers/records.ts'
import type { AttributedLead, WonDeal } from '#common/crm/inquiries/attribution.ts'
import { type Lean, toRecords } from '#server/core/records/lean.ts'

export interface Attributed {
  leads: Lean<'CrmRecord', 'id' | 'customer_id' | 'source' | 'created_date'>
  deals: Lean<'CrmRecord', 'lead_id' | 'customer_id' | 'amount' | 'currency'>
  /** The profiles that belong to a canonical one: what came with any of them counts for the same customer. */
  profiles: Lean<'CrmCustomer', 'id' | 'canonical_id'>
}

export function readAttributed({ leads, deals, profiles }: Attributed): [AttributedLead[], WonDeal[]] {
  const canonical = new Map(toRecords(profiles).map(profile => [profile.id, canonicalIdOf(profile)]))
  const ofCustomer = <Row extends { customer_id: string }>(row: Row) => ({
    ...row,
    customer_id: canonical.get(row.customer_id) ?? row.customer_id,
  })
  return [toRecords(leads).map(ofCustomer), toRecords(deals).map(ofCustomer)]
}
