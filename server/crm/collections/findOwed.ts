import type { Reading } from '#server/core/feature.ts'
import { toRecords } from '#server/core/records/lean.ts'
import { findOwedRows, type OwedRow } from '#server/crm/collections/queries.ts'

export interface Owed extends Omit<OwedRow, 'records'> {
  /** The first of its records that the caller reads. */
  record_id: string
}

/**
 * All open invoices that the caller may know of: those of a connection that they read, with a record that they read. Each is there once,
 * however many records link to it.
 */
export async function findOwed(c: Reading): Promise<Owed[]> {
  const connections = await c.list('CrmAccountingConnection', { limit: 500 })
  if (!connections.length) return []
  const rows = await findOwedRows(
    c.queries,
    c.caller.workspace,
    connections.map(({ id }) => id),
  )
  const ids = [...new Set(rows.flatMap(({ records }) => records))]
  const readable = new Set(toRecords(await c.lean('CrmRecord', ['id'], { query: { id: ids } })).map(({ id }) => id))
  return rows.flatMap(({ records, ...row }) => {
    const record_id = records.find(id => readable.has(id))
    return record_id ? { ...row, record_id } : []
  })
}
