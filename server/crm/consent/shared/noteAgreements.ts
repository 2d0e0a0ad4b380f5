import { type ConsentCase, consentStatus } from '#common/crm/consent/consentStatus.ts'
import type { Changing } from '#server/core/feature.ts'
import { takeTurn } from '#server/crm/consent/saveConsent.ts'
import { findConsents } from '#server/crm/consent/shared/findPermitted.ts'

/** Notes of many at once that they have agreed, and answers of how many. Of whoever has ever opted out, nobody says so but by a review. */
export async function noteAgreements(asked: readonly ConsentCase[], evidence: string, c: Changing) {
  const keys = [...new Set(asked.map(({ contact_key }) => contact_key))].toSorted()
  for (const contact_key of keys) await takeTurn({ contact_key }, c) // or whoever opts out at this moment would be overruled
  const consents = keys.length ? await findConsents(keys, c) : []
  const open = asked.filter(each => consentStatus(consents, each) === 'UNKNOWN')
  const said = { status: 'OPTED_IN', evidence, permitted_at: new Date().toISOString() } as const
  for (const { customer_id, contact_key, channel, purpose } of open) {
    const own = consents.find(
      each =>
        each.customer_id === customer_id &&
        each.contact_key === contact_key &&
        each.channel === channel &&
        each.purpose === purpose,
    )
    if (own) await c.asSystem.update('CrmConsent', own.id, said)
    else await c.asSystem.create('CrmConsent', { customer_id, contact_key, channel, purpose, ...said })
  }
  return open.length
}
