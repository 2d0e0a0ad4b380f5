import { canGetMessages } from '#common/crm/consent/consentStatus.ts'
import type { Changing } from '#server/core/feature.ts'
import { findProfileIds } from '#server/crm/customers/shared/findProfiles.ts'
import { otherNumber, ownerArchived } from '#server/crm/messaging/panels/errors.ts'

/** The profile of a customer to which a number belongs, with their name: nobody gives the words of one to another. */
export async function findNumberOwner(contact: string | null | undefined, customer_id: string, c: Changing) {
  const id = await findProfileIds(customer_id, c.asSystem)
  const profiles = await c.asSystem.list('CrmCustomer', { query: { id }, limit: id.length })
  const owners = profiles.filter(({ contact_points }) =>
    contact_points?.some(
      point => point.kind === 'PHONE' && canGetMessages(point) && point.normalized_value === contact,
    ),
  )
  const owner = owners.find(({ archived_at }) => !archived_at)
  if (!owner) throw owners[0] ? ownerArchived(owners[0].name) : otherNumber()
  const { name } = profiles.find(each => each.id === id[0]) ?? owner
  return { id: owner.id, name }
}
