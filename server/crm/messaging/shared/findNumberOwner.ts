import { canGetMessages } from '#common/crm/consent/consentStatus.ts'
import { accessOf, fieldPermission } from '#common/crm/governance/fieldAccess.ts'
import type { Changing } from '#server/core/feature.ts'
import { findProfiles } from '#server/crm/customers/shared/findProfiles.ts'
import { saveCustomer } from '#server/crm/customers/shared/saveCustomer.ts'
import { numberKnown, numberLocked, otherNumber, ownerArchived } from '#server/crm/messaging/panels/errors.ts'

/** The profile of a customer to which a number belongs, with their name: nobody gives the words of one to another. */
export async function findNumberOwner(contact: string | null | undefined, customer_id: string, c: Changing) {
  const profiles = await findProfiles(customer_id, c.asSystem)
  const [{ name }] = profiles
  const owners = profiles.filter(({ contact_points }) =>
    contact_points?.some(
      point => point.kind === 'PHONE' && canGetMessages(point) && point.normalized_value === contact,
    ),
  )
  const owner = owners.find(({ archived_at }) => !archived_at)
  if (owner) return { id: owner.id, name }
  if (owners[0]) throw ownerArchived(owners[0].name)
  if (!contact || accessOf(c.caller.permissions, 'contact_points').write) throw otherNumber()

  const query = { contact_keys: contact, archived_at: null }
  const [other] = await c.asSystem.list('CrmCustomer', { query, limit: 1 })
  if (other) throw numberKnown((await findProfiles(other.id, c.asSystem))[0].name)
  if (profiles.some(({ contact_points }) => contact_points?.length)) throw numberLocked()
  // Whoever may not say how customers are reached could take in nobody new: those are reached where they have written from.
  const permissions = {
    ...c.caller.permissions,
    [fieldPermission('contact_points', 'read')]: true,
    [fieldPermission('contact_points', 'write')]: true,
  }
  const contact_points = [{ kind: 'PHONE' as const, value: contact }]
  const { id } = await saveCustomer({ customer_id, contact_points }, c.as({ ...c.caller, permissions }))
  return { id, name }
}
