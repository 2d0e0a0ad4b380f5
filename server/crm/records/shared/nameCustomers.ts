import type { RecordOf } from '#common/core/records.ts'
import type { Reading } from '#server/core/feature.ts'

/** What the customers of these records are called, by their ids. */
export async function nameCustomers(records: readonly Pick<RecordOf<'CrmRecord'>, 'customer_id'>[], c: Reading) {
  const customers = await c.list('CrmCustomer', { query: { id: records.map(({ customer_id }) => customer_id) } })
  return new Map(customers.map(({ id, name }) => [id, name]))
}
