import type { RecordOf } from '#common/core/records.ts'
import { canonicalIdOf, type CustomerContactPoint, isSameContact } from '#common/crm/customers/records.ts'
import type { Reading } from '#server/core/feature.ts'
import { findAllProfiles } from '#server/crm/customers/shared/findProfiles.ts'

/** How these customers are reached, as far as the caller sees it: by the ids of their canonical profiles, the contacts of all. */
export async function findContactPoints(
  customers: readonly Pick<RecordOf<'CrmCustomer'>, 'id' | 'contact_points'>[],
  c: Reading,
): Promise<ReadonlyMap<string, CustomerContactPoint[]>> {
  const points = new Map(customers.map(({ id, contact_points }) => [id, [...(contact_points ?? [])]]))
  const others = [...(await findAllProfiles([...points.keys()], c)).keys()].filter(id => !points.has(id))
  const profiles = others.length
    ? await c.list('CrmCustomer', { query: { id: others }, sort: 'created_date', limit: others.length })
    : []
  for (const profile of profiles) {
    const known = points.get(canonicalIdOf(profile))!
    known.push(...(profile.contact_points ?? []).filter(point => !known.some(each => isSameContact(each, point))))
  }
  return points
}
