import type { InvoiceChoices } from '#common/crm/forecasts/functions.ts'
import type { Reading } from '#server/core/feature.ts'

/** Whatever is sold stands in one of these. */
const NEWEST = 500

export async function readInvoiceChoices(
  { connection_id }: { connection_id?: string },
  c: Reading,
): Promise<InvoiceChoices> {
  const query = { resourceType: 'INVOICE', connection_id }
  const [groups, invoices] = await Promise.all([
    c.group('CrmAccountingResource', { query, by: ['currency', 'amountUnit'], limit: 50 }),
    connection_id ? c.list('CrmAccountingResource', { query, sort: '-created_date', limit: NEWEST }) : [],
  ])
  const lines = invoices.flatMap(({ lines }) => lines ?? [])
  const products = new Map(
    lines.flatMap(({ productCode, unit }) =>
      productCode ? [[JSON.stringify([productCode, unit]), { productCode, unit: unit ?? '' }]] : [],
    ),
  )
  const codes = [...new Set([...products.values()].map(({ productCode }) => productCode))]
  const known = codes.length ? await c.list('CrmProduct', { query: { code: codes }, limit: codes.length }) : []
  return {
    units: groups.flatMap(({ by: [currency, amountUnit] }) =>
      currency ? { currency, amountUnit: amountUnit || currency } : [],
    ),
    products: [...products.values()].map(product => ({
      ...product,
      label: known.find(({ code }) => code === product.productCode)?.name ?? product.productCode,
    })),
  }
}
