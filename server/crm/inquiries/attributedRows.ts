import type { AttributedLead, WonDeal } from '#common/crm/inquiries/attribution.ts'
import { type Lean, toRecords } from '#server/core/records/lean.ts'

export interface Attributed {
  leads: Lean<'CrmRecord', 'id' | 'customer_id' | 'source' | 'created_date'>
  deals: Lean<'CrmRecord', 'lead_id' | 'customer_id' | 'amount' | 'currency'>
}

export const readAttributed = ({ leads, deals }: Attributed): [AttributedLead[], WonDeal[]] => [
  toRecords(leads),
  toRecords(deals),
]
