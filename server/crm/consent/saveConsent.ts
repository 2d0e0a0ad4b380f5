import type { InputOf } from '#common/core/functions.ts'
import type { Draft } from '#common/core/records.ts'
import {
  type ConsentCase,
  canGetMessages,
  consentStatus,
  findOwn,
  isChannelOf,
  lastStop,
} from '#common/crm/consent/consentStatus.ts'
import type * as functions from '#common/crm/consent/functions.ts'
import { waitForTurn } from '#server/core/database/waitForTurn.ts'
import { stale } from '#server/core/errors.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { hashOfReview } from '#server/core/hashOfReview.ts'
import { contactGone, instructedTooEarly, nothingForAll, resubscriptionNeeded } from '#server/crm/consent/errors.ts'
import { findConsents } from '#server/crm/consent/shared/findPermitted.ts'
import { checkSeen } from '#server/crm/records/shared/checkFields.ts'
import { stopSequencesOf } from '#server/crm/sequences/shared/stopSequences.ts'

export const caseOf = ({ customer_id, contact_key, channel, purpose }: ConsentCase): ConsentCase => ({
  customer_id,
  contact_key,
  channel,
  purpose,
})

/** The address with which they have joined their own page, though it stands in no profile. */
async function findJoined({ customer_id, contact_key: email, channel }: ConsentCase, c: Reading | Changing) {
  if (channel !== 'EMAIL') return undefined
  const joined = { customer_id, email, revoked_at: null }
  const [account] = await c.asSystem.list('PortalPrincipal', { query: joined, limit: 1 })
  return account && { value: account.email }
}

/** The customer, their number or address, and all that is noted of it. */
async function findCase(asked: ConsentCase, c: Reading | Changing) {
  const customer = await c.get('CrmCustomer', asked.customer_id)
  checkSeen(c, 'CUSTOMER', { contact_points: asked.contact_key })
  const contact =
    customer.contact_points?.find(
      each =>
        each.normalized_value === asked.contact_key && isChannelOf(asked.channel, each.kind) && canGetMessages(each),
    ) ?? (await findJoined(asked, c))
  if (!contact) throw contactGone()
  const consents = await findConsents([asked.contact_key], c)
  return { customer, contact, consents, own: findOwn(consents, asked) }
}

/** Stands for the customer where nobody has the number yet. */
export const NOBODY = 'nobody'

/** Two who note something of the same number at once would not see each other. */
export const takeTurn = ({ contact_key }: Pick<ConsentCase, 'contact_key'>, c: Changing) =>
  waitForTurn(c.queries, `consent of ${contact_key} in ${c.caller.workspace}`)

type Found = Awaited<ReturnType<typeof findCase>>
type Said = Omit<Draft<'CrmConsent'>, keyof ConsentCase>

async function note(asked: ConsentCase, { consents, own }: Pick<Found, 'consents' | 'own'>, said: Said, c: Changing) {
  const before = consentStatus(consents, asked)
  const saved = own
    ? await c.asSystem.update('CrmConsent', own.id, said)
    : await c.asSystem.create('CrmConsent', { ...caseOf(asked), ...said })
  const now = consentStatus([...consents.filter(({ id }) => id !== saved.id), saved], asked)
  // An opt-out is one for all who are reached there.
  const { customer_id: id, contact_key: contact_keys } = asked
  const whose = now === 'OPTED_OUT' ? { contact_keys } : { id }
  if (now !== before) await stopSequencesOf(c, whose, 'The customer’s consent to messages has changed.')
  return saved
}

export async function saveConsent(input: InputOf<typeof functions.saveConsent>, c: Changing) {
  const { status, evidence, revision } = input
  if (status === 'OPTED_IN' && input.purpose === 'ALL') throw nothingForAll()
  await takeTurn(input, c)
  const found = await findCase(input, c)
  const { consents, own } = found
  if (own && own.record_revision !== revision) throw stale()
  const now = new Date().toISOString()
  if (status !== 'OPTED_IN')
    return note(input, found, { status, evidence, ...(status === 'OPTED_OUT' && { opted_out_at: now }) }, c)
  const isPermitted = consentStatus(consents, input) === 'OPTED_IN'
  if (!isPermitted && lastStop(consents, input)) throw resubscriptionNeeded()
  return note(input, found, { status, evidence, ...(!isPermitted && { permitted_at: now }) }, c)
}

const reviewOf = (asked: ConsentCase, { customer, contact, consents, own }: Found) => {
  const lastStopAt = lastStop(consents, asked) || null
  return {
    contact: { id: customer.id, name: customer.name, value: contact.value },
    reviewHash: hashOfReview([caseOf(asked), customer.name, contact, lastStopAt, own?.record_revision]),
    alreadyApproved: consentStatus(consents, asked) === 'OPTED_IN',
    lastStopAt,
  }
}

export const readResubscription = async (asked: ConsentCase, c: Reading) => reviewOf(asked, await findCase(asked, c))

export async function approveResubscription(input: InputOf<typeof functions.approveResubscription>, c: Changing) {
  const { reviewHash, instructionEvidence, controlEvidence, instructedAt } = input
  if (input.purpose === 'ALL') throw nothingForAll()
  await takeTurn(input, c)
  const found = await findCase(input, c)
  const review = reviewOf(input, found)
  if (review.reviewHash !== reviewHash) throw stale()
  const instructed = new Date(instructedAt).toISOString()
  const now = new Date().toISOString()
  if (instructed > now || instructed <= (review.lastStopAt ?? '')) throw instructedTooEarly()
  const said = { evidence: instructionEvidence, control_evidence: controlEvidence, instructed_at: instructed }
  return note(input, found, { ...said, status: 'OPTED_IN', permitted_at: now }, c)
}

/**
 * Whoever is reached at this number or address wants no such messages any more. That holds for all who have it, and for whoever is given it
 * later.
 */
export async function optOutAt(
  {
    contact_key,
    channel,
    purpose,
    evidence,
  }: Pick<Said & ConsentCase, 'contact_key' | 'channel' | 'purpose' | 'evidence'>,
  c: Changing,
) {
  await takeTurn({ contact_key }, c)
  const consents = await findConsents([contact_key], c)
  const customers = await c.asSystem.list('CrmCustomer', { query: { contact_keys: contact_key }, limit: 100 })
  const now = new Date().toISOString()
  for (const { id: customer_id } of customers.length ? customers : [{ id: NOBODY }]) {
    const asked = { customer_id, contact_key, channel, purpose }
    const own = findOwn(consents, asked)
    await note(asked, { consents, own }, { status: 'OPTED_OUT', evidence, opted_out_at: now }, c)
  }
}
