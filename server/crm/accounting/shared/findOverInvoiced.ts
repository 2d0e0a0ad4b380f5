import { compareDecimals, type Decimal, subtractDecimals } from '#common/core/decimals.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { Reading } from '#server/core/feature.ts'
import { compareInvoiced, findTaxedExcess } from '#server/crm/accounting/shared/compareInvoiced.ts'
import { invoiceIdOf, listDrafts } from '#server/crm/accounting/shared/listInvoiced.ts'

/** So much more was invoiced for a quotation and its amendments than is agreed now. */
export interface OverInvoiced {
  amount: Decimal
  currency: string
  /** Without taxes it is not too much: this is with them. */
  isTaxed?: boolean
  /** All invoices that were made for them, by their ids. */
  invoices: string[]
}

/** Those of which an earlier version was invoiced. */
async function findOfEarlier(quotes: readonly RecordOf<'CrmRecord'>[], inside: Pick<Reading, 'list'>) {
  const later = quotes.filter(({ quote_version }) => (quote_version ?? 1) > 1)
  const drafts = await listDrafts(
    later.map(({ id }) => id),
    inside,
  )
  const id = [...new Set(drafts.map(({ quoteVersionId }) => quoteVersionId))]
  const versions = id.length ? await inside.list('CrmQuoteVersion', { query: { id }, limit: id.length }) : []
  return later.filter(quote =>
    versions.some(each => each.record_id === quote.id && each.version < quote.quote_version!),
  )
}

/** Each of these quotations belongs to at most one of the answers: its amendments count with it. */
export async function findOverInvoiced(
  quotes: readonly RecordOf<'CrmRecord'>[],
  inside: Pick<Reading, 'list'>,
): Promise<OverInvoiced[]> {
  const ids = quotes.map(({ id }) => id)
  if (!ids.length) return []
  const amendments = await inside.list('CrmRecord', { query: { kind: 'QUOTE', amends_id: ids }, limit: 1000 })
  const ofEarlier = await findOfEarlier(quotes, inside)
  const found: OverInvoiced[] = []
  const known = new Set<string>()
  for (const quote of quotes) {
    // Most were never changed after they were accepted: nothing is compared then.
    const isAmended = !!quote.amends_id || amendments.some(({ amends_id }) => amends_id === quote.id)
    if (!(isAmended || ofEarlier.includes(quote)) || known.has(quote.id)) continue
    const { accepted, invoiced, whole } = await compareInvoiced(quote, inside)
    for (const each of accepted) known.add(each.quote.id)
    if (!whole) continue
    const isTaxed = compareDecimals(whole.left, '0') >= 0
    const amount = isTaxed ? findTaxedExcess(whole.withTaxes, whole.currency) : subtractDecimals('0', whole.left)
    const invoices = invoiced.flatMap(draft => invoiceIdOf(draft) ?? [])
    if (amount) found.push({ amount, currency: whole.currency, ...(isTaxed && { isTaxed }), invoices })
  }
  return found
}

/** The same by the invoices of an accounting system. */
export async function findOverInvoicedBy(
  invoices: readonly Pick<RecordOf<'CrmAccountingResource'>, 'connection_id' | 'externalId'>[],
  inside: Pick<Reading, 'list'>,
) {
  if (!invoices.length) return []
  const of = (field: 'connection_id' | 'externalId') => [...new Set(invoices.map(each => each[field]))]
  const query = { connection_id: of('connection_id'), externalId: of('externalId') }
  const drafts = await inside.list('CrmInvoiceOperation', { query, limit: 1000 })
  const ids = [...new Set(drafts.map(({ record_id }) => record_id))]
  const quotes = ids.length ? await inside.list('CrmRecord', { query: { id: ids }, limit: ids.length }) : []
  return findOverInvoiced(quotes, inside)
}
