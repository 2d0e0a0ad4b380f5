import type { RecordOf } from '#common/core/records.ts'
import type { ContactKind, CustomerContactPoint } from '#common/crm/customers/records.ts'

export const CONSENT_CHANNELS = ['SMS', 'VOICE', 'EMAIL'] as const
export type ConsentChannel = (typeof CONSENT_CHANNELS)[number]

/** What messages are for. `ALL` is there to opt out of everything at once, and permits nothing. */
export const CONSENT_PURPOSES = ['SERVICE', 'MARKETING', 'ALL'] as const
export type ConsentPurpose = (typeof CONSENT_PURPOSES)[number]

export const CONSENT_STATUSES = ['OPTED_IN', 'OPTED_OUT', 'UNKNOWN'] as const
export type ConsentStatus = (typeof CONSENT_STATUSES)[number]

/** A number or an address of a customer, and what messages there would be for. */
export interface ConsentCase {
  /** The profile in which it stands. */
  customer_id: string
  /** Its `normalized_value`. */
  contact_key: string
  channel: ConsentChannel
  purpose: ConsentPurpose
}

/** Whether messages of this sort go there. */
export const isChannelOf = (channel: ConsentChannel, kind: ContactKind) => (channel === 'EMAIL') === (kind === 'EMAIL')

/** Nobody writes to an extension. */
export const canGetMessages = ({ extension }: CustomerContactPoint) => !extension

/** What counts of all that is noted. */
export type NotedConsent = Pick<
  RecordOf<'CrmConsent'>,
  'customer_id' | 'contact_key' | 'channel' | 'purpose' | 'status' | 'permitted_at' | 'opted_out_at'
>

/** What is noted of just this case: of the same number or address, channel and purpose, in the same profile. */
export const findOwn = <Consent extends NotedConsent>(consents: readonly Consent[], asked: ConsentCase) =>
  consents.find(
    ({ customer_id, contact_key, channel, purpose }) =>
      customer_id === asked.customer_id &&
      contact_key === asked.contact_key &&
      channel === asked.channel &&
      purpose === asked.purpose,
  )

/** What is said of this number or address and this purpose, or of all messages there, in any profile. */
const toldOf = (consents: readonly NotedConsent[], { contact_key, channel, purpose }: ConsentCase) =>
  consents.filter(
    each =>
      each.contact_key === contact_key &&
      each.channel === channel &&
      (each.purpose === purpose || each.purpose === 'ALL'),
  )

/** When whoever is reached there last opted out of such messages, in any profile. */
export const lastStop = (consents: readonly NotedConsent[], asked: ConsentCase) =>
  toldOf(consents, asked).reduce(
    (last, { opted_out_at }) => (opted_out_at && opted_out_at > last ? opted_out_at : last),
    '',
  )

/**
 * What holds for a number or an address, by all that is noted of it in any profile. Only "OPTED_IN" permits messages: whoever has opted out
 * gets none until they have come back in this profile, whatever else was noted since.
 */
export function consentStatus(consents: readonly NotedConsent[], asked: ConsentCase): ConsentStatus {
  const told = toldOf(consents, asked)
  if (asked.purpose === 'ALL') return told.some(({ status }) => status === 'OPTED_OUT') ? 'OPTED_OUT' : 'UNKNOWN'
  const stop = lastStop(consents, asked)
  const own = findOwn(told, asked)
  if (own?.status === 'OPTED_IN' && own.permitted_at && own.permitted_at > stop) return 'OPTED_IN'
  return stop ? 'OPTED_OUT' : 'UNKNOWN'
}

/** What is read aloud on the phone also arrives as a text: it needs consent to calls, and goes to nobody who has opted out of texts. */
export function spokenStatus(consents: readonly NotedConsent[], asked: Omit<ConsentCase, 'channel'>): ConsentStatus {
  const hasOptedOut = consentStatus(consents, { ...asked, channel: 'SMS' }) === 'OPTED_OUT'
  return hasOptedOut ? 'OPTED_OUT' : consentStatus(consents, { ...asked, channel: 'VOICE' })
}
