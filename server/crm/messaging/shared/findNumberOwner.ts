import { canGetMessages } from '#common/crm/consent/consentStatus.ts'
import type { Changing } from '#server/core/feature.ts'
import { findProfileIds } from '#server/crm/customers/shared/findProfiles.ts'
import { otherNumber } from '#server/crm/messaging/panels/errors.ts'

/** The profile of a customer to which a number belongs, with their name: nobody gives the words of one to another. */
export async function findNumberOwner(contact: string | null | undefined, customer_id: string, c: Changing) {
  const id = await findProfileIds(customer_id, c.asSystem)
  const profiles = await c.asSystem.list('CrmCustomer', { query: { id }, limit: id.length })
  const owner = profiles.find(({ archived_at, contact_points }) =>
    contact_points?.some(
      point => point.kind === 'PHONE' && !archived_at && canGetMessages(point) && point.normalized_value === contact,
    ),
  )
  if (!owner) throw otherNumber()
  const { name } = profiles.find(each => each.id === id[0]) ?? owner
  return { id: owner.id, name }
}
