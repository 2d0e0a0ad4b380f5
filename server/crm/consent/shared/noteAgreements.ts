import { type ConsentCase, consentStatus, findOwn } from '#common/crm/consent/consentStatus.ts'
import type { Changing } from '#server/core/feature.ts'
import { caseOf, takeTurn } from '#server/crm/consent/saveConsent.ts'
import { findConsents } from '#server/crm/consent/shared/findPermitted.ts'
import { findAllProfiles } from '#server/crm/customers/shared/findProfiles.ts'

/**
 * Notes of many at once that they have agreed, and answers of how many. What somebody has noted of a single customer holds, in whichever of their
 * profiles. Of whoever has ever opted out, nobody says so but by a review.
 */
export async function noteAgreements(asked: readonly ConsentCase[], evidence: string, c: Changing) {
  if (!asked.length) return 0
  const keys = [...new Set(asked.map(({ contact_key }) => contact_key))].toSorted()
  for (const contact_key of keys) await takeTurn({ contact_key }, c) // or whoever opts out at this moment would be overruled
  const consents = await findConsents(keys, c)
  const profiles = await findAllProfiles([...new Set(asked.map(({ customer_id }) => customer_id))], c)
  const ofCustomer = <Of extends { customer_id: string }>(each: Of) => ({
    ...each,
    customer_id: profiles.get(each.customer_id) ?? each.customer_id,
  })
  const noted = consents.map(ofCustomer)
  const open = asked.filter(each => consentStatus(consents, each) === 'UNKNOWN' && !findOwn(noted, ofCustomer(each)))
  const said = { status: 'OPTED_IN', evidence, permitted_at: new Date().toISOString() } as const
  for (const each of open) await c.asSystem.create('CrmConsent', { ...caseOf(each), ...said })
  return open.length
}
