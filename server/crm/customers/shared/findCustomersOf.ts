import { groupBy } from '#common/core/groupBy.ts'
import type { RecordOf } from '#common/core/records.ts'
import { canonicalIdOf } from '#common/crm/customers/records.ts'
import type { Reading } from '#server/core/feature.ts'
import { toRecords } from '#server/core/records/lean.ts'

const MOST_OPERATIONS = 100_000

interface OfCustomer {
  customer_id: string
}

/**
 * The customers of these records, by the ids that the records name: those of any of their profiles. The name, the properties, the stage
 * and the territory of a customer are those of the canonical profile, and this is what it answers.
 */
export async function findCustomersOf(
  records: readonly OfCustomer[],
  c: Pick<Reading, 'list'>,
): Promise<ReadonlyMap<string, RecordOf<'CrmCustomer'>>> {
  const read = async (ids: readonly string[]) =>
    ids.length ? c.list('CrmCustomer', { query: { id: [...new Set(ids)] }, limit: ids.length }) : []
  const profiles = await read(records.map(({ customer_id }) => customer_id))
  const canonical = await read(profiles.flatMap(({ canonical_id }) => canonical_id ?? []))
  const known = new Map([...profiles, ...canonical].map(profile => [profile.id, profile]))
  return new Map(profiles.map(profile => [profile.id, known.get(canonicalIdOf(profile)) ?? profile]))
}

/** The customer of one record, if the caller sees it. */
export const findCustomerOf = async (record: OfCustomer, c: Pick<Reading, 'list'>) =>
  (await findCustomersOf([record], c)).get(record.customer_id)

/** The ids of the canonical profiles as they were at an instant each. Figures of the past go by these, whoever was combined since. */
export async function findPastCustomers(
  asked: readonly (OfCustomer & { at: string })[],
  { asSystem }: Pick<Reading, 'asSystem'>,
): Promise<string[]> {
  const ids = [...new Set(asked.map(({ customer_id }) => customer_id))]
  const [profiles, operations] = await Promise.all([
    asSystem.lean('CrmCustomer', ['id', 'canonical_id'], { query: { id: ids } }),
    asSystem.list('CrmIdentityOperation', {
      query: { customer_ids: ids },
      sort: 'created_date',
      limit: MOST_OPERATIONS,
    }),
  ])
  const now = new Map(toRecords(profiles).map(profile => [profile.id, canonicalIdOf(profile)]))
  // Each operation keeps to whom a profile belonged before.
  const moves = groupBy(
    operations.flatMap(({ created_date: at, profiles }) => profiles.map(before => ({ at, before }))),
    ({ before }) => before.id,
  )
  return asked.map(({ customer_id, at }) => {
    const next = moves.get(customer_id)?.find(move => move.at > at)
    return next ? canonicalIdOf(next.before) : (now.get(customer_id) ?? customer_id)
  })
}
