import type { Reading } from '#server/core/feature.ts'
import { toRecords } from '#server/core/records/lean.ts'
import type { Sight } from '#server/crm/collections/queries.ts'

/** Of which invoices somebody may know: those of a connection that they read, with a record that they read. */
export async function findSight(c: Reading): Promise<Sight> {
  const { workspace, standing } = c.caller
  const connections = await c.list('CrmAccountingConnection', { limit: 500 })
  const readsAll = standing === 'MANAGE'
  const records = readsAll || !connections.length ? null : toRecords(await c.lean('CrmRecord', ['id']))
  return { workspace, connections: connections.map(({ id }) => id), records: records && records.map(({ id }) => id) }
}
