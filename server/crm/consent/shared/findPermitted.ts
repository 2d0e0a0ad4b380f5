import { groupBy } from '#common/core/groupBy.ts'
import { type ConsentCase, consentStatus } from '#common/crm/consent/consentStatus.ts'
import type { Reading } from '#server/core/feature.ts'

/** So many numbers and addresses are looked up together. */
const TOGETHER = 500

/** All that is noted of them, in whichever profiles: one opt-out that is left out would let a message go. */
export const findConsents = (contact_key: string[], c: Pick<Reading, 'asSystem'>) =>
  c.asSystem.list('CrmConsent', { query: { contact_key }, projection: 'said', limit: 1_000_000 })

/**
 * Every sender asks this right before a message goes out: those of these numbers and addresses to which such messages are permitted.
 *
 *     const asked = { customer_id: profile.id, contact_key: contact.normalized_value, channel: 'SMS', purpose: 'MARKETING' } as const
 *     const [isPermitted] = await findPermitted([asked], c)
 */
export async function findPermitted<Asked extends ConsentCase>(asked: readonly Asked[], c: Pick<Reading, 'asSystem'>) {
  const permitted: Asked[] = []
  for (let at = 0; at < asked.length; at += TOGETHER) {
    const part = asked.slice(at, at + TOGETHER)
    const keys = [...new Set(part.map(({ contact_key }) => contact_key))]
    const byKey = groupBy(await findConsents(keys, c), ({ contact_key }) => contact_key)
    permitted.push(...part.filter(each => consentStatus(byKey.get(each.contact_key) ?? [], each) === 'OPTED_IN'))
  }
  return permitted
}
