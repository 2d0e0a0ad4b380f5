import type { ImportedCustomer } from '#common/crm/imports/records.ts'
import type { Changing } from '#server/core/feature.ts'
import { findCustomerOf } from '#server/crm/customers/shared/findCustomersOf.ts'
import { normalizeContact } from '#server/crm/customers/shared/normalizeContact.ts'
import { saveCustomer } from '#server/crm/customers/shared/saveCustomer.ts'
import { readOwnValues } from '#server/crm/properties/shared/ownValues.ts'
import { saveOwnValue } from '#server/crm/properties/shared/saveOwnValue.ts'

/**
 * Adds what a list says of a customer whom we know, where nothing stands yet: their properties, and numbers or addresses that nobody else
 * has. All that is there stays. Whoever may not add it, as to a customer in the archive, hears so.
 */
export async function fillBlanks(customer_id: string, said: ImportedCustomer, c: Changing) {
  const customer = await findCustomerOf({ customer_id }, c)
  if (!customer) return
  const { fields, values } = (await readOwnValues('CrmCustomer', [customer], c)).get(customer.id)!
  for (const { name } of fields) {
    const value = said.own?.[name]
    if (value === undefined || name in values) continue
    const holder = { target_kind: 'CrmCustomer', target_id: customer.id } as const
    await saveOwnValue({ ...holder, name, value, revision: 'any' }, c)
  }

  const { contact_points } = customer
  if (!contact_points) return
  const added = []
  for (const contact of said.contact_points) {
    const key = normalizeContact(contact)
    const isBlank = !contact_points.some(({ kind }) => kind === contact.kind)
    if (!isBlank || !key) continue
    const others = await c.asSystem.list('CrmCustomer', { query: { contact_keys: key }, limit: 1 })
    if (!others.length) added.push(contact)
  }
  if (added.length) await saveCustomer({ customer_id: customer.id, contact_points: [...contact_points, ...added] }, c)
}
