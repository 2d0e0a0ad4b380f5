import type { RecordOf } from '#common/core/records.ts'
import type { Changing } from '#server/core/feature.ts'
import { countriesOf } from '#server/crm/customers/shared/normalizeContact.ts'
import { readContact, waitToAdd } from '#server/crm/customers/shared/saveCustomer.ts'

interface Person {
  name: string
  /** A phone number or an address, as somebody has typed it. */
  contact: string
  /** Who looks after them if they are new. */
  owner_email: string
}

/** Whoever has this number or address already, or else a new customer. Nobody has asked them for anything: there is no consent. */
export async function findOrAddPerson(
  { name, contact, owner_email }: Person,
  c: Changing,
): Promise<RecordOf<'CrmCustomer'>> {
  const kind = contact.includes('@') ? 'EMAIL' : 'PHONE'
  const point = readContact({ kind, value: contact })
  const { normalized_value } = point
  await waitToAdd(c)
  const query = { contact_keys: normalized_value, archived_at: null }
  const [known] = await c.asSystem.list('CrmCustomer', { query, sort: 'created_date', limit: 1 })
  if (known) return known
  return c.asSystem.create('CrmCustomer', {
    kind: 'PERSON',
    name,
    owner_email,
    contact_points: [point],
    contact_keys: [normalized_value],
    phone_countries: countriesOf([normalized_value]),
  })
}
