import type { InputOf } from '#common/core/functions.ts'
import { canonicalIdOf } from '#common/crm/customers/records.ts'
import type * as functions from '#common/crm/quality/functions.ts'
import type { Reading } from '#server/core/feature.ts'
import { normalizeContact } from '#server/crm/customers/shared/normalizeContact.ts'
import { checkSeen } from '#server/crm/records/shared/checkFields.ts'

const SHOWN = 20

export async function findMatches(
  { customer_id, name, destination }: InputOf<typeof functions.findMatches>,
  c: Reading,
) {
  if (destination) checkSeen(c, 'CUSTOMER', { contact_points: destination })
  const contact_keys = normalizeContact({ kind: destination.includes('@') ? 'EMAIL' : 'PHONE', value: destination })
  const asked = customer_id ? canonicalIdOf(await c.get('CrmCustomer', customer_id)) : undefined
  const all = { sort: 'created_date', limit: 2 * SHOWN } as const
  const found = [
    ...(contact_keys ? await c.list('CrmCustomer', { query: { contact_keys }, ...all }) : []),
    ...(name ? await c.list('CrmCustomer', { text: name, ...all }) : []),
  ]
  const others = new Map(found.filter(each => canonicalIdOf(each) !== asked).map(({ id, name }) => [id, { id, name }]))
  return { items: [...others.values()].slice(0, SHOWN), moreCandidates: others.size > SHOWN }
}
