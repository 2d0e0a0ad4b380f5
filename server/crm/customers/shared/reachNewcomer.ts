import type { TypedContact } from '#common/crm/customers/functions.ts'
import { accessOf, fieldPermission } from '#common/crm/governance/fieldAccess.ts'
import type { Changing } from '#server/core/feature.ts'
import { findProfiles } from '#server/crm/customers/shared/findProfiles.ts'
import { normalizeContact } from '#server/crm/customers/shared/normalizeContact.ts'
import { saveCustomer } from '#server/crm/customers/shared/saveCustomer.ts'

export const mayReach = ({ caller }: Pick<Changing, 'caller'>) => accessOf(caller.permissions, 'contact_points').write

/**
 * Whoever may not say how customers are reached could take in nobody new who has written: those are reached where they have written from, unless
 * somebody else is. Answers whether they are now.
 */
export async function reachNewcomer(customer_id: string, contacts: readonly TypedContact[], c: Changing) {
  if (mayReach(c) || !(await c.holds('CrmCustomer', customer_id, 'EDIT'))) return false
  const profiles = await findProfiles(customer_id, c.asSystem)
  const contact_keys = contacts.map(normalizeContact).filter(Boolean)
  if (!contact_keys.length || profiles.some(({ contact_points }) => contact_points?.length)) return false
  const others = await c.asSystem.list('CrmCustomer', { query: { contact_keys } })
  const contact_points = contacts.filter(contact => {
    const key = normalizeContact(contact)
    return key && !others.some(other => other.contact_keys?.includes(key))
  })
  if (!contact_points.length) return false
  const permissions = {
    ...c.caller.permissions,
    [fieldPermission('contact_points', 'read')]: true,
    [fieldPermission('contact_points', 'write')]: true,
  }
  await saveCustomer({ customer_id, contact_points }, c.as({ ...c.caller, permissions }))
  return true
}
