import { canGetMessages } from '#common/crm/consent/consentStatus.ts'
import type { Changing } from '#server/core/feature.ts'
import { findProfiles } from '#server/crm/customers/shared/findProfiles.ts'
import { mayReach, reachNewcomer } from '#server/crm/customers/shared/reachNewcomer.ts'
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
  if (!contact || mayReach(c)) throw otherNumber()
  if (await reachNewcomer(customer_id, [{ kind: 'PHONE', value: contact }], c)) return { id: customer_id, name }
  const [other] = await c.asSystem.list('CrmCustomer', { query: { contact_keys: contact }, limit: 1 })
  if (!other) throw numberLocked()
  const [known] = await findProfiles(other.id, c.asSystem)
  throw (known.archived_at ? ownerArchived : numberKnown)(known.name)
}
