import { isSameUnit } from '#common/core/currencies.ts'
import { addDecimals, type Decimal, divideDecimal, multiplyDecimals, subtractDecimals } from '#common/core/decimals.ts'
import { groupBy } from '#common/core/groupBy.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { Reading } from '#server/core/feature.ts'
import { isMoreThanRounding } from '#server/crm/accounting/shared/compareInvoiced.ts'
import { givenBy, invoiceIdOf, listDrafts } from '#server/crm/accounting/shared/listInvoiced.ts'

type Version = RecordOf<'CrmQuoteVersion'>
type Invoice = RecordOf<'CrmAccountingResource'>

/**
 * The invoices that accounting has made by itself for quotations of which each changes the one before: somebody has linked them to one, or to a
 * version of one at its deal.
 */
export async function listMadeElsewhere(
  { deal_id }: RecordOf<'CrmRecord'>,
  family: string[],
  inside: Pick<Reading, 'list'>,
): Promise<Invoice[]> {
  const record_id = deal_id ? [...family, deal_id] : family
  const links = await inside.list('CrmAccountingLink', { query: { record_id, retired: false }, limit: 1000 })
  const named = links.flatMap(({ quoteVersionId }) => quoteVersionId ?? [])
  const versions = named.length
    ? await inside.list('CrmQuoteVersion', { query: { id: named, record_id: family }, limit: named.length })
    : []
  const own = links.filter(
    link => family.includes(link.record_id) || versions.some(version => version.id === link.quoteVersionId),
  )
  if (!own.length) return []
  const made = new Set((await listDrafts(family, inside)).map(invoiceIdOf))
  const ids = [...new Set(own.flatMap(({ resource_id }) => (made.has(resource_id) ? [] : resource_id)))]
  if (!ids.length) return []
  const query = { id: ids, resourceType: 'INVOICE', state: ['POSTED', 'PAID'] } satisfies object
  return inside.list('CrmAccountingResource', { query, limit: ids.length })
}

/** Whether these invoices come to all that is left of a version, which is `left` without taxes. */
export async function coverAll(
  invoices: readonly Invoice[],
  { left, lines, snapshot }: { left: Decimal; lines: readonly { net: Decimal }[]; snapshot: Version['snapshot'] },
  inside: Pick<Reading, 'list'>,
) {
  const { currency, total } = snapshot
  const counted = invoices.filter(invoice => isSameUnit(invoice, { currency }))
  if (!counted.length) return false
  const query = { invoice_id: counted.map(({ id }) => id), resourceType: 'CREDIT_NOTE' } as const
  const notesOf = groupBy(await inside.list('CrmAccountingResource', { query, limit: 1000 }), each => each.invoice_id!)
  // Some systems say only what an invoice comes to with taxes.
  const field = counted.every(({ net }) => net) ? 'net' : 'total'
  const worth = addDecimals(['0', ...lines.map(({ net }) => net)])
  const due = field === 'net' || !Number(worth) ? left : divideDecimal(multiplyDecimals(left, total), worth)
  const invoiced = counted.map(invoice =>
    subtractDecimals(invoice[field] ?? '0', givenBy(notesOf.get(invoice.id) ?? [], field)),
  )
  return !isMoreThanRounding(subtractDecimals(due, addDecimals(invoiced)), lines.length, currency)
}
