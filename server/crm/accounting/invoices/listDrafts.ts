import type { RecordOf } from '#common/core/records.ts'
import { ENDED_STATES } from '#common/crm/accounting/invoices/records.ts'
import type { Changing, Reading } from '#server/core/feature.ts'

const MOST_DRAFTS = 1000

/** All drafts of these quotations, whoever has made them. */
export const listDrafts = (record_id: string[], c: Reading | Changing) =>
  record_id.length
    ? c.asSystem.list('CrmInvoiceOperation', { query: { record_id }, sort: '-created_date', limit: MOST_DRAFTS })
    : Promise.resolve([])

/** What it invoices is not free for others. */
export const isActive = ({ state }: RecordOf<'CrmInvoiceOperation'>) => !ENDED_STATES.includes(state)
