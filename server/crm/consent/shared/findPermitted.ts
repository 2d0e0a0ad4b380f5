import { setImmediate } from 'node:timers/promises'
import { groupBy } from '#common/core/groupBy.ts'
import {
  type ConsentCase,
  type ConsentChannel,
  type ConsentStatus,
  consentStatus,
  type NotedConsent,
} from '#common/crm/consent/consentStatus.ts'
import type { Reading } from '#server/core/feature.ts'
import { toRecords } from '#server/core/records/lean.ts'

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

/** From so many on, it is faster to read all that anybody has said than to look it up for each. */
const MANY = 2000
const fields = ['customer_id', 'contact_key', 'channel', 'purpose', 'status', 'permitted_at', 'opted_out_at'] as const

/** All that is noted in the workspace of these channels, by number or address. */
async function readAllConsents(channels: ConsentChannel[], keys: readonly string[], c: Asking) {
  const lean = await c.asSystem.lean('CrmConsent', fields, { query: { channel: channels } })
  const sign = await signKeys(c)
  const consents = new Map<string, NotedConsent[]>()
  for (const text of lean.texts) {
    for (const consent of toRecords<'CrmConsent', (typeof fields)[number]>({ ...lean, texts: [text] })) {
      const known = consents.get(consent.contact_key)
      if (known) known.push(consent)
      else consents.set(consent.contact_key, [consent])
    }
    await setImmediate() // others have their turn
  }
  for (const [at, key] of keys.entries()) {
    const erased = consents.get(sign(key))?.map(each => ({ ...each, contact_key: key }))
    if (erased) consents.set(key, [...(consents.get(key) ?? []), ...erased])
    if (at % 2000 === 1999) await setImmediate()
  }
  return consents
}

/** What holds for each of these numbers and addresses. */
export async function findStatuses(asked: readonly ConsentCase[], c: Asking): Promise<ConsentStatus[]> {
  const statusIn = (consents: ReadonlyMap<string, NotedConsent[]>) => (each: ConsentCase) =>
    consentStatus(consents.get(each.contact_key) ?? [], each)
  const keysOf = (part: readonly ConsentCase[]) => [...new Set(part.map(({ contact_key }) => contact_key))]
  if (asked.length >= MANY) {
    const channels = [...new Set(asked.map(({ channel }) => channel))]
    return asked.map(statusIn(await readAllConsents(channels, keysOf(asked), c)))
  }
  const statuses: ConsentStatus[] = []
  for (let at = 0; at < asked.length; at += TOGETHER) {
    const part = asked.slice(at, at + TOGETHER)
    statuses.push(...part.map(statusIn(groupBy(await findConsents(keysOf(part), c), ({ contact_key }) => contact_key))))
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
