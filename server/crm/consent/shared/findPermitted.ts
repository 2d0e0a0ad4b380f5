import { groupBy } from '#common/core/groupBy.ts'
import { type ConsentCase, type ConsentStatus, consentStatus } from '#common/crm/consent/consentStatus.ts'
import type { Reading } from '#server/core/feature.ts'

/** So many numbers and addresses are looked up together. */
const TOGETHER = 500

type Asking = Pick<Reading, 'asSystem' | 'signer'>

/** What stands for the number or address of a customer who was erased: what they have said still holds there. */
export const signKeys = (c: Pick<Reading, 'signer'>) => c.signer('numbers and addresses')

const said = { projection: 'said', limit: 1_000_000 }

/** What customers have said at these numbers and addresses who were erased since. */
export async function findErasedConsents(keys: string[], c: Asking) {
  const sign = await signKeys(c)
  const signed = new Map(keys.map(key => [sign(key), key]))
  const consents = await c.asSystem.list('CrmConsent', { query: { contact_key: [...signed.keys()] }, ...said })
  return consents.map(each => ({ ...each, contact_key: signed.get(each.contact_key)! }))
}

/** All that is noted of them, in whichever profiles: one opt-out that is left out would let a message go. */
export async function findConsents(keys: string[], c: Asking) {
  const known = c.asSystem.list('CrmConsent', { query: { contact_key: keys }, ...said })
  return (await Promise.all([known, findErasedConsents(keys, c)])).flat()
}

/** What holds for each of these numbers and addresses. */
export async function findStatuses(asked: readonly ConsentCase[], c: Asking): Promise<ConsentStatus[]> {
  const statuses: ConsentStatus[] = []
  for (let at = 0; at < asked.length; at += TOGETHER) {
    const part = asked.slice(at, at + TOGETHER)
    const keys = [...new Set(part.map(({ contact_key }) => contact_key))]
    const byKey = groupBy(await findConsents(keys, c), ({ contact_key }) => contact_key)
    statuses.push(...part.map(each => consentStatus(byKey.get(each.contact_key) ?? [], each)))
  }
  return statuses
}

/**
 * Every sender asks this right before a message goes out: those of these numbers and addresses to which such messages are permitted.
 *
 *     const asked = { customer_id: profile.id, contact_key: contact.normalized_value, channel: 'SMS', purpose: 'MARKETING' } as const
 *     const [isPermitted] = await findPermitted([asked], c)
 */
export async function findPermitted<Asked extends ConsentCase>(asked: readonly Asked[], c: Asking) {
  const statuses = await findStatuses(asked, c)
  return asked.filter((_, at) => statuses[at] === 'OPTED_IN')
}
