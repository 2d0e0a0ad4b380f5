import { addDecimals, compareDecimals, type Decimal, subtractDecimals } from '#common/core/decimals.ts'
import { groupBy } from '#common/core/groupBy.ts'
import type { RecordOf } from '#common/core/records.ts'
import { payableOf } from '#common/crm/accounting/invoices/draftLines.ts'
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

const isMore = (amount: Decimal) => compareDecimals(amount, '0') > 0
const sizeOf = (amount: Decimal) => amount.replace(/^-/, '')

/** Those that give something back, by what they come to. */
export const givenBy = (notes: readonly Resource[], field: 'net' | 'total') =>
  addDecimals([
    '0',
    ...notes.flatMap(({ state, ...note }) =>
      state === 'POSTED' || state === 'PAID' ? sizeOf(note[field] ?? '0') : [],
    ),
  ])

const isGone = (invoice: Resource | undefined) => invoice?.state === 'CANCELLED' || invoice?.status === 'REVERSED'

/** By how much accounting has lowered an invoice since we had it made. */
function correctionOf({ total }: Draft, invoice: Resource | undefined, notes: readonly Resource[]) {
  if (!invoice) return '0'
  return subtractDecimals(total, subtractDecimals(invoice.net ?? total, givenBy(notes, 'net')))
}

/** The taxes of a draft, or less where accounting has lowered them. What it has added by itself nobody has to accept. */
function taxOf(draft: Draft, invoice: Resource | undefined, notes: readonly Resource[]) {
  const chosen = subtractDecimals(payableOf(draft), draft.total)
  if (!invoice?.total || !invoice.net) return chosen
  const given = subtractDecimals(givenBy(notes, 'total'), givenBy(notes, 'net'))
  const known = subtractDecimals(subtractDecimals(invoice.total, invoice.net), given)
  return compareDecimals(known, chosen) < 0 ? known : chosen
}

/**
 * What of these quotations is invoiced: it is not free for others. What was cancelled, deleted or wholly credited in the accounting system
 * does not count any more; by how much others were lowered there says `corrected`, and `tax` what customers pay on top of the rest.
 */
export async function listInvoiced(record_id: string[], inside: Pick<Reading, 'list'>) {
  const drafts = (await listDrafts(record_id, inside)).filter(({ state }) => !ENDED_STATES.includes(state))
  const ids = drafts.flatMap(draft => invoiceIdOf(draft) ?? [])
  if (!ids.length) return drafts.map(draft => ({ ...draft, corrected: '0', tax: taxOf(draft, undefined, []) }))
  const [invoices, notes] = await Promise.all([
    inside.list('CrmAccountingResource', { query: { id: ids }, limit: ids.length }),
    inside.list('CrmAccountingResource', { query: { invoice_id: ids, resourceType: 'CREDIT_NOTE' }, limit: 1000 }),
  ])
  const notesOf = groupBy(notes, ({ invoice_id }) => invoice_id!)
  return drafts.flatMap(draft => {
    const id = invoiceIdOf(draft)
    const invoice = invoices.find(each => each.id === id)
    const notes = notesOf.get(id ?? '') ?? []
    const corrected = correctionOf(draft, invoice, notes)
    const isLowered = isMore(corrected)
    // One that only adds a tax to earlier ones comes to nothing without it.
    const isCredited = isLowered && isMore(draft.total) && compareDecimals(corrected, draft.total) >= 0
    if (isGone(invoice) || isCredited) return []
    return { ...draft, corrected: isLowered ? corrected : '0', tax: taxOf(draft, invoice, notes) }
  })
}
export type Invoiced = Awaited<ReturnType<typeof listInvoiced>>[number]
