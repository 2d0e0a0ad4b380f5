import type { RecordOf } from '#common/core/records.ts'
import { canonicalIdOf } from '#common/crm/customers/records.ts'
import type { Reading } from '#server/core/feature.ts'

/** What the customers of these records are called, by the ids that the records name: those of any of their profiles. */
export async function nameCustomers(records: readonly Pick<RecordOf<'CrmRecord'>, 'customer_id'>[], c: Reading) {
  const profiles = await c.list('CrmCustomer', { query: { id: records.map(({ customer_id }) => customer_id) } })
  const joined = profiles.flatMap(({ canonical_id }) => canonical_id ?? [])
  const canonical = joined.length ? await c.list('CrmCustomer', { query: { id: joined } }) : []
  const names = new Map([...profiles, ...canonical].map(({ id, name }) => [id, name]))
  return new Map(profiles.map(profile => [profile.id, names.get(canonicalIdOf(profile)) ?? profile.name]))
}
