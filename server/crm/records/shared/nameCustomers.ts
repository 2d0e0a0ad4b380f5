import type { RecordOf } from '#common/core/records.ts'
import type { Reading } from '#server/core/feature.ts'
import { findCustomersOf } from '#server/crm/customers/shared/findCustomersOf.ts'

/** What the customers of these records are called, by the ids that the records name: those of any of their profiles. */
export const nameCustomers = async (records: readonly Pick<RecordOf<'CrmRecord'>, 'customer_id'>[], c: Reading) =>
  new Map([...(await findCustomersOf(records, c))].map(([id, { name }]) => [id, name]))
