import type { RecordOf } from '#common/core/records.ts'
import { canGetMessages, consentStatus, spokenStatus } from '#common/crm/consent/consentStatus.ts'
import { canonicalIdOf, type ContactKind, MOST_PROFILES } from '#common/crm/customers/records.ts'
import { seesContacts } from '#common/crm/governance/fieldAccess.ts'
import { EMAIL_PURPOSES, type RecordRecipient } from '#common/email/compose/content.ts'
import { sameAddress } from '#common/email/compose/parseRecipients.ts'
import type { Reading } from '#server/core/feature.ts'
import { findConsents } from '#server/crm/consent/shared/findPermitted.ts'
import { findAllProfiles } from '#server/crm/customers/shared/findProfiles.ts'
import { listEmailConnections } from '#server/crm/messaging/shared/emailConnections.ts'
import { findDoubtful, listParticipants } from '#server/crm/messaging/shared/participants.ts'

type Reads = Pick<Reading, 'asSystem' | 'list' | 'signer'>

/** So many mails about a record say from where people write. */
const MOST_MAILS = 200

/** These customers with all their profiles, for an address may stand in any of them, each with the name of the canonical one. */
async function findProfilesOf(ids: string[], c: Pick<Reads, 'list'>) {
  const asked = await c.list('CrmCustomer', { query: { id: ids }, limit: ids.length })
  const canonical = [...new Set(asked.map(canonicalIdOf))]
  const limit = MOST_PROFILES * canonical.length
  const [first, others] = canonical.length
    ? await Promise.all([
        c.list('CrmCustomer', { query: { id: canonical }, limit }),
        c.list('CrmCustomer', { query: { canonical_id: canonical }, limit }),
      ])
    : [[], []]
  const names = new Map(first.map(({ id, name }) => [id, name]))
  return [...first, ...others]
    .filter(({ archived_at }) => !archived_at)
    .map(profile => ({ ...profile, name: names.get(canonicalIdOf(profile)) ?? profile.name }))
}

/** The addresses that stand in the mail about a record, as far as the caller reads it. */
async function findAddressesInMail(record_id: string, c: Pick<Reads, 'list'>) {
  const threadId = (await listEmailConnections(record_id, c)).map(({ thread_id }) => thread_id)
  if (!threadId.length) return []
  const search = { query: { threadId }, sort: '-created_date', projection: 'words', limit: MOST_MAILS } as const
  const mails = await c.list('RetrievedMessage', search)
  return mails.flatMap(({ parsed: { from, replyTo, to, cc } }) =>
    [...from, ...replyTo, ...to, ...cc].map(({ address }) => address),
  )
}

interface Address {
  customer: RecordOf<'CrmCustomer'>
  value: string
  contact_key: string
  needsReview: boolean
}

/**
 * The email addresses of the customer and of all who take part in a record, as far as the caller sees how to reach them. Or their numbers.
 */
export async function listAddresses(
  record: RecordOf<'CrmRecord'>,
  c: Reads,
  wanted: ContactKind = 'EMAIL',
): Promise<Address[]> {
  const participants = await listParticipants(record.id, c)
  const doubtful = await findDoubtful(participants, c)
  const profiles = await findProfilesOf([record.customer_id, ...participants.map(each => each.customer_id)], c)
  const ofDoubtful = participants.filter(({ id }) => doubtful.has(id)).map(({ customer_id }) => customer_id)
  const isDoubtful = (profile: RecordOf<'CrmCustomer'>) =>
    profiles.some(each => ofDoubtful.includes(each.id) && canonicalIdOf(each) === canonicalIdOf(profile))
  const own = profiles.find(({ id }) => id === record.customer_id)
  const rankOf = (customer: RecordOf<'CrmCustomer'>) => (own && canonicalIdOf(own) === canonicalIdOf(customer) ? 0 : 1)
  return profiles
    .toSorted((one, other) => rankOf(one) - rankOf(other) || one.name.localeCompare(other.name))
    .flatMap(customer =>
      (customer.contact_points ?? [])
        .filter(point => point.kind === wanted && canGetMessages(point))
        .map(({ value, normalized_value: contact_key }) => ({
          customer,
          value,
          contact_key,
          needsReview: rankOf(customer) > 0 && isDoubtful(customer),
        })),
    )
}

const withAllRights = ({ asSystem, signer }: Pick<Reads, 'asSystem' | 'signer'>): Reads => ({
  ...asSystem,
  asSystem,
  signer,
})

/**
 * To whom somebody can write about a record that they edit, with what each of them has said of such mails. Whoever does not see how customers are
 * reached knows the addresses of those who have written.
 */
export async function listRecipients(
  record_id: string,
  c: Reads & Pick<Reading, 'caller' | 'check' | 'get'>,
  wanted: ContactKind = 'EMAIL',
  isSpoken = false,
): Promise<RecordRecipient[]> {
  await c.check('CrmRecord', record_id, 'EDIT')
  const record = await c.get('CrmRecord', record_id)
  if (record.archived_at) return []
  if (seesContacts(c.caller)) return recipientsOf(record, c, wanted, isSpoken)
  const known = wanted === 'EMAIL' ? await findAddressesInMail(record_id, c) : []
  if (!known.length) return []
  const people = await recipientsOf(record, withAllRights(c))
  return people.filter(person => known.some(address => sameAddress(address, person.address)))
}

/** Which customers of a mail conversation want no more mail at all, or were archived since somebody has written there last. */
export async function findUnwilling(thread_id: string, { asSystem, signer }: Pick<Reads, 'asSystem' | 'signer'>) {
  const connections = await asSystem.list('CrmEmailConnection', { query: { thread_id }, limit: 100 })
  if (!connections.length) return []
  const ids = connections.map(({ record_id }) => record_id)
  const records = await asSystem.list('CrmRecord', { query: { id: ids }, limit: ids.length })
  const people = await Promise.all(records.map(record => recipientsOf(record, withAllRights({ asSystem, signer }))))
  const optedOut = people.flat().flatMap(({ refused, address }) => (refused?.includes('SERVICE') ? address : []))
  const profiles = await findAllProfiles(
    records.map(({ customer_id }) => customer_id),
    { asSystem },
  )
  const customers = await asSystem.list('CrmCustomer', { query: { id: [...profiles.keys()] } })
  const archived = customers.filter(({ archived_at }) => archived_at)
  if (!archived.length) return optedOut
  const search = { query: { threadId: thread_id }, sort: '-created_date', projection: 'row', limit: 1 } as const
  const [last] = await asSystem.list('RetrievedMessage', search)
  const gone = archived.filter(({ archived_at }) => archived_at! > (last?.created_date ?? ''))
  return [...optedOut, ...gone.flatMap(({ contact_points = [] }) => contact_points.map(({ value }) => value))]
}

/** The same of a record that is at hand, as far as the caller sees how to reach them. */
export async function recipientsOf(
  record: RecordOf<'CrmRecord'>,
  c: Reads,
  wanted: ContactKind = 'EMAIL',
  isSpoken = false,
): Promise<RecordRecipient[]> {
  const addresses = await listAddresses(record, c, wanted)
  const channel = wanted === 'EMAIL' ? 'EMAIL' : 'SMS'
  const consents = addresses.length
    ? await findConsents([...new Set(addresses.map(({ contact_key }) => contact_key))], c)
    : []
  return addresses.map(({ customer, value, contact_key, needsReview }) => {
    const statusOf = (purpose: (typeof EMAIL_PURPOSES)[number]) => {
      const asked = { customer_id: customer.id, contact_key, channel, purpose } as const
      return isSpoken ? spokenStatus(consents, asked) : consentStatus(consents, asked)
    }
    const refused = EMAIL_PURPOSES.filter(purpose => statusOf(purpose) === 'OPTED_OUT')
    return {
      customer_id: canonicalIdOf(customer),
      name: customer.name,
      address: value,
      ...(wanted === 'PHONE' && { contact_key }),
      permitted: EMAIL_PURPOSES.filter(purpose => statusOf(purpose) === 'OPTED_IN'),
      ...(refused.length && { refused }),
      ...(needsReview && { needsReview }),
    }
  })
}
