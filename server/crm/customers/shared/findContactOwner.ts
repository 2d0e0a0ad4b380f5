import { canonicalIdOf } from '#common/crm/customers/records.ts'
import type { Reading } from '#server/core/feature.ts'

/** More customers with one number nobody tells apart. */
const MOST_OWNERS = 100

/** The customer who has this number or address, as `normalized_value` writes it, if there is just one. */
export async function findContactOwner(contact_keys: string, { asSystem }: Pick<Reading, 'asSystem'>) {
  const query = { contact_keys, archived_at: null }
  const owners = await asSystem.list('CrmCustomer', { query, limit: MOST_OWNERS })
  const [id, ...others] = new Set(owners.map(canonicalIdOf))
  return id && !others.length ? asSystem.get('CrmCustomer', id) : undefined
}
