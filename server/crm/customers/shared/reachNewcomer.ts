import type { TypedContact } from '#common/crm/customers/functions.ts'
import { accessOf, fieldPermission } from '#common/crm/governance/fieldAccess.ts'
import type { Changing } from '#server/core/feature.ts'
import { findProfiles } from '#server/crm/customers/shared/findProfiles.ts'
import { normalizeContact } from '#server/crm/customers/shared/normalizeContact.ts'
import { saveCustomer } from '#server/crm/customers/shared/saveCustomer.ts'

/**
 * Whoever may not say how customers are reached could take in nobody new who has written: those are reached where they have written from, unless
 * somebody else is. Answers whether they are now.
 */
export async function reachNewcomer(customer_id: string, contact: TypedContact, c: Changing) {
  const { permissions } = c.caller
  if (accessOf(permissions, 'contact_points').write || !(await c.holds('CrmCustomer', customer_id, 'EDIT')))
    return false
  const profiles = await findProfiles(customer_id, c.asSystem)
  const contact_keys = normalizeContact(contact)
  const others = contact_keys && (await c.asSystem.list('CrmCustomer', { query: { contact_keys }, limit: 1 }))
  if (!others || others.length || profiles.some(({ contact_points }) => contact_points?.length)) return false
  const opened = {
    ...permissions,
    [fieldPermission('contact_points', 'read')]: true,
    [fieldPermission('contact_points', 'write')]: true,
  }
  await saveCustomer({ customer_id, contact_points: [contact] }, c.as({ ...c.caller, permissions: opened }))
  return true
}
