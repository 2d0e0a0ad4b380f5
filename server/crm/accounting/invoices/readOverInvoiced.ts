import type { InputOf } from '#common/core/functions.ts'
import type * as functions from '#common/crm/accounting/invoices/functions.ts'
import type { OverInvoicing } from '#common/crm/accounting/invoices/functions.ts'
import { seesAmounts } from '#common/crm/governance/fieldAccess.ts'
import type { Reading } from '#server/core/feature.ts'
import { findOverInvoiced, findOverInvoicedBy } from '#server/crm/accounting/shared/findOverInvoiced.ts'

async function find({ record_id, resourceId }: InputOf<typeof functions.readOverInvoiced>, c: Reading) {
  if (!record_id) {
    const query = { id: resourceId ?? [], resourceType: 'INVOICE' } as const
    const invoices = query.id.length ? await c.list('CrmAccountingResource', { query, limit: query.id.length }) : []
    return findOverInvoicedBy(invoices, c.asSystem)
  }
  const record = await c.get('CrmRecord', record_id)
  if (record.kind === 'QUOTE') return findOverInvoiced([record], c.asSystem)
  const query = { kind: 'QUOTE', deal_id: record_id, status: 'ACCEPTED' } as const
  return findOverInvoiced(await c.asSystem.list('CrmRecord', { query }), c.asSystem)
}

/** Whoever reads the accounting system learns by how much, and all others who see amounts only that it has to be corrected there. */
export async function readOverInvoiced(
  input: InputOf<typeof functions.readOverInvoiced>,
  c: Reading,
): Promise<OverInvoicing[]> {
  if (!seesAmounts(c.caller)) return []
  const found = await find(input, c)
  const query = { id: found.flatMap(({ invoices }) => invoices) }
  const seen = query.id.length ? await c.list('CrmAccountingResource', { query, limit: query.id.length }) : []
  return found.map(({ invoices, ...over }) => {
    const theirs = invoices.filter(id => seen.some(each => each.id === id))
    return theirs.length ? { ...over, invoices: theirs } : { invoices: [] }
  })
}
