import { addDecimals, compareDecimals, type Decimal, subtractDecimals } from '#common/core/decimals.ts'
import { groupBy } from '#common/core/groupBy.ts'
import type { RecordOf } from '#common/core/records.ts'
import { ENDED_STATES } from '#common/crm/accounting/invoices/records.ts'
import type { Reading } from '#server/core/feature.ts'
import { resourceId } from '#server/crm/accounting/resourceId.ts'

type Draft = RecordOf<'CrmInvoiceOperation'>
type Resource = RecordOf<'CrmAccountingResource'>

const MOST_DRAFTS = 1000

/** All drafts of these quotations, whoever has made them. */
export const listDrafts = (record_id: string[], inside: Pick<Reading, 'list'>) =>
  record_id.length
    ? inside.list('CrmInvoiceOperation', { query: { record_id }, sort: '-created_date', limit: MOST_DRAFTS })
    : Promise.resolve([])

/** The invoice that has become of a draft, by its id among what we know of the accounting system. */
export const invoiceIdOf = ({ connection_id, externalId }: Draft) =>
  externalId ? resourceId(connection_id, 'INVOICE', externalId) : undefined

const sizeOf = (amount: Decimal) => amount.replace(/^-/, '')

/** By how much accounting has lowered an invoice since we had it made. Nothing of it is left if that is all. */
function correctionOf({ total }: Draft, invoice: Resource | undefined, notes: readonly Resource[]) {
  if (!invoice) return '0'
  if (invoice.state === 'CANCELLED' || invoice.status === 'REVERSED') return total
  const given = notes.flatMap(({ state, net }) => (state === 'POSTED' || state === 'PAID' ? sizeOf(net ?? '0') : []))
  return subtractDecimals(total, subtractDecimals(invoice.net ?? total, addDecimals(['0', ...given])))
}

/**
 * What of these quotations is invoiced: it is not free for others. What was cancelled, deleted or wholly credited in the accounting system
 * does not count any more; by how much others were lowered there says `corrected`.
 */
export async function listInvoiced(record_id: string[], inside: Pick<Reading, 'list'>) {
  const drafts = (await listDrafts(record_id, inside)).filter(({ state }) => !ENDED_STATES.includes(state))
  const ids = drafts.flatMap(draft => invoiceIdOf(draft) ?? [])
  if (!ids.length) return drafts.map(draft => ({ ...draft, corrected: '0' }))
  const [invoices, notes] = await Promise.all([
    inside.list('CrmAccountingResource', { query: { id: ids }, limit: ids.length }),
    inside.list('CrmAccountingResource', { query: { invoice_id: ids, resourceType: 'CREDIT_NOTE' }, limit: 1000 }),
  ])
  const notesOf = groupBy(notes, ({ invoice_id }) => invoice_id!)
  return drafts.flatMap(draft => {
    const id = invoiceIdOf(draft)
    const invoice = invoices.find(each => each.id === id)
    const corrected = correctionOf(draft, invoice, notesOf.get(id ?? '') ?? [])
    if (compareDecimals(corrected, draft.total) >= 0) return []
    return { ...draft, corrected: compareDecimals(corrected, '0') > 0 ? corrected : '0' }
  })
}
export type Invoiced = Awaited<ReturnType<typeof listInvoiced>>[number]
