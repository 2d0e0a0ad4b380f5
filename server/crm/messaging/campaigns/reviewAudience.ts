import type { InputOf } from '#common/core/functions.ts'
import { groupBy } from '#common/core/groupBy.ts'
import type { RecordOf } from '#common/core/records.ts'
import { seesContacts } from '#common/crm/governance/fieldAccess.ts'
import type * as functions from '#common/crm/messaging/campaigns/functions.ts'
import { MOST_RECIPIENTS, REVIEW_HOURS } from '#common/crm/messaging/campaigns/records.ts'
import { waitForTurn } from '#server/core/database/waitForTurn.ts'
import { fieldHidden } from '#server/core/errors.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { fewOfEach } from '#server/core/jobs/fewAtOnce.ts'
import {
  audienceIncomplete,
  audienceTooLarge,
  campaignArchived,
  contactClosed,
  reviewOver,
  segmentPrivate,
  sourceGone,
} from '#server/crm/messaging/campaigns/errors.ts'
import { findContacts, type Reached } from '#server/crm/messaging/campaigns/findContacts.ts'
import { qualify } from '#server/crm/messaging/campaigns/qualify.ts'
import {
  type ContactRow,
  countRecipients,
  deleteRecipients,
  excludeOthers,
  findRecipients,
  hasSegment,
  insertRecipients,
  type PlannedRow,
  type RecipientRow,
  settleConflicts,
  updateContact,
} from '#server/crm/messaging/campaigns/queries.ts'
import {
  campaignChannel,
  type CampaignReads,
  type Opened,
} from '#server/crm/messaging/campaigns/shared/offerCampaignChannel.ts'
import { findAudience } from '#server/crm/segments/shared/findAudience.ts'

type Campaign = RecordOf<'CrmCampaign'>
type Run = RecordOf<'CrmCampaignRun'>

/** All customers are looked at for each: nobody keeps others waiting with many at once. */
const inLine = fewOfEach(3, 1)
/** So many reviews a workspace has at a time. The oldest makes room. */
const MOST_REVIEWS = 30
const HOUR = 3_600_000

/** How one customer is written to, as far as that is clear. */
function rowOf({ customer, contacts }: Reached, { partsOf }: Opened): ContactRow {
  const { contact, reason = null, asks } = qualify(customer.kind, contacts)
  return contact ? { ...reachedBy(contact, { partsOf }), asks } : { ...nobody, reason, asks }
}
const nobody = { profile: null, relationship: null, owner: null, key: null, value: null, parts: null }

const reachedBy = (
  { customer_id, contact_key, value, owner, relationship }: Reached['contacts'][number],
  { partsOf }: Pick<Opened, 'partsOf'>,
) => ({
  profile: customer_id,
  relationship: relationship?.id ?? null,
  owner: relationship ? owner : null,
  key: contact_key,
  value,
  reason: null,
  parts: partsOf?.(owner) ?? null,
})

/** Everybody in their order: first those for whom somebody has to choose, and then by name. */
function planRows(reached: readonly Reached[], opened: Opened): PlannedRow[] {
  const { compare } = new Intl.Collator()
  const rows = reached.map(each => ({
    ...rowOf(each, opened),
    customer: each.customer.id,
    kind: each.customer.kind,
    name: each.customer.name,
    variant: opened.variantOf?.(each.customer.id) ?? null,
  }))
  const holders = groupBy(
    rows.filter(({ key }) => key),
    ({ key }) => key!,
  )
  /** Those who have one number stand together. */
  const places = new Map<PlannedRow['customer'], string>()
  for (const those of holders.values()) {
    if (those.length === 1) continue
    const [first] = those.map(({ name }) => name).toSorted(compare)
    for (const row of those) {
      Object.assign(row, { reason: 'DESTINATION_CONFLICT', asks: true })
      places.set(row.customer, `${first} ${row.key}`)
    }
  }
  const rankOf = ({ asks, reason }: (typeof rows)[number]) => (asks ? (reason ? 0 : 1) : 2)
  const placeOf = ({ customer, name }: (typeof rows)[number]) => places.get(customer) ?? name
  return rows
    .toSorted(
      (one, other) =>
        rankOf(one) - rankOf(other) || compare(placeOf(one), placeOf(other)) || compare(one.name, other.name),
    )
    .map((row, nr) => ({ ...row, nr }))
}

/** Who is meant, if the caller may see that. */
export async function readSegment({ segment_id }: Pick<Campaign, 'segment_id'>, c: Reading) {
  const [segment] = await c.list('CrmSegment', { query: { id: segment_id } })
  if (segment) return segment
  throw (await hasSegment(c.queries, c.caller.workspace, segment_id)) ? segmentPrivate() : sourceGone()
}

/** Works out who would get a campaign, in the name of whoever asks, and keeps that until somebody launches it. */
export async function reviewAudience(
  { campaign_id }: InputOf<typeof functions.reviewAudience>,
  c: Reading,
): Promise<Run> {
  const campaign = await c.get('CrmCampaign', campaign_id)
  if (campaign.archived_at) throw campaignArchived()
  const segment = await readSegment(campaign, c)
  const rules = campaignChannel(campaign.channel)
  const opened = await rules.open(campaign, c)
  const rows = await inLine(c.caller.account, async () => {
    const { ids, isComplete } = await findAudience(segment.definition, c)
    if (ids.length > MOST_RECIPIENTS) throw audienceTooLarge(MOST_RECIPIENTS.toLocaleString('en'))
    if (!isComplete) throw audienceIncomplete()
    const reached = await findContacts(
      ids,
      { channel: rules.consent, purpose: campaign.purpose, canReach: opened.canReach },
      c,
    )
    return planRows(reached, opened)
  })
  return c.change(async inner => {
    // Whoever has changed it meanwhile would get a review of what it was before.
    await inner.asSystem.update('CrmCampaign', campaign_id, {}, campaign.record_revision)
    await waitForTurn(inner.queries, `campaign reviews of ${c.caller.workspace}`)
    await dropReviews(inner, campaign)
    const run = await inner.asSystem.create('CrmCampaignRun', {
      ...snapshotOf(campaign),
      campaign_id,
      controlState: 'REVIEW',
      counts: {},
      expires_at: new Date(Date.now() + REVIEW_HOURS * HOUR).toISOString(),
    })
    await insertRecipients(inner.queries, c.caller.workspace, run.id, rows)
    return inner.asSystem.update('CrmCampaignRun', run.id, await countRecipients(inner.queries, run.id))
  })
}

const snapshotOf = ({ purpose, template_version_id, connection_id, sender_line, experiment, brand }: Campaign) => ({
  purpose,
  template_version_id,
  connection_id,
  sender_line,
  experiment,
  brand,
})

/** Nobody launches any more what somebody has reviewed of a campaign that has changed since, or that is reviewed anew. */
export async function dropReviews(c: Changing, campaign: Pick<Campaign, 'id'>) {
  const open = await c.asSystem.list('CrmCampaignRun', {
    query: { controlState: 'REVIEW' },
    sort: '-created_date',
    limit: 1000,
  })
  const own = open.filter(({ campaign_id }) => campaign_id === campaign.id)
  const others = open.filter(({ campaign_id }) => campaign_id !== campaign.id)
  await deleteRuns(c, [...own, ...others.slice(MOST_REVIEWS - 1)])
}

export async function deleteRuns(c: Changing, runs: readonly Run[]) {
  for (const { id } of runs) await c.asSystem.remove('CrmCampaignRun', id)
  await deleteRecipients(
    c.queries,
    runs.map(({ id }) => id),
  )
}

/** Refuses once it was launched, or is too old. */
export function checkReview({ controlState, expires_at }: Run) {
  if (controlState !== 'REVIEW' || expires_at < new Date().toISOString()) throw reviewOver()
}

/** Changes how somebody in a review is written to, and counts anew. Whoever launches it at the same time is told that it has changed. */
async function changeRecipient(
  { run_id, recipient_id }: { run_id: string; recipient_id: number },
  c: Changing,
  change: (reached: Reached, opened: Opened, row: RecipientRow) => ContactRow | Promise<ContactRow>,
) {
  const { campaign_id } = await c.get('CrmCampaignRun', run_id)
  const campaign = await c.get('CrmCampaign', campaign_id)
  return c.asSystem.update('CrmCampaignRun', run_id, async run => {
    checkReview(run)
    const [row] = await findRecipients(c.queries, run_id, { ids: [recipient_id], limit: 1 })
    if (!row) throw reviewOver()
    const opened = await campaignChannel(campaign.channel).open({ ...campaign, ...run }, c)
    const reached = await findOptions(row.customer, campaign, opened, c)
    const next = { ...(await change(reached, opened, row)), asks: row.asks }
    await updateContact(c.queries, run_id, recipient_id, next)
    await settleConflicts(c.queries, run_id, [row.key, next.key])
    return countRecipients(c.queries, run_id)
  })
}

async function findOptions(customer: string, { channel, purpose }: Campaign, { canReach }: Opened, c: CampaignReads) {
  const [reached] = await findContacts([customer], { channel: campaignChannel(channel).consent, purpose, canReach }, c)
  if (!reached) throw reviewOver()
  return reached
}

export const chooseContact = (
  { customer_id, contact_key, relationship_id, ...place }: InputOf<typeof functions.chooseContact>,
  c: Changing,
) => {
  if (!seesContacts(c.caller)) throw fieldHidden()
  return changeRecipient(place, c, async ({ contacts }, opened, row) => {
    const chosen = contacts.find(
      contact =>
        contact.customer_id === customer_id &&
        contact.contact_key === contact_key &&
        contact.relationship?.id === relationship_id,
    )
    if (!chosen || chosen.reason) throw contactClosed()
    if (row.reason === 'DESTINATION_CONFLICT' && row.key === contact_key) await excludeOthers(c.queries, row.run, row)
    return { ...reachedBy(chosen, opened), asks: true }
  })
}

export const excludeRecipient = ({ isExcluded, ...place }: InputOf<typeof functions.excludeRecipient>, c: Changing) =>
  changeRecipient(place, c, (reached, opened) =>
    isExcluded ? { ...nobody, reason: 'OPERATOR_EXCLUDED', asks: false } : rowOf(reached, opened),
  )

export async function listContactOptions(
  { run_id, recipient_id }: InputOf<typeof functions.listContactOptions>,
  c: Reading,
) {
  if (!seesContacts(c.caller)) throw fieldHidden()
  const run = await c.get('CrmCampaignRun', run_id)
  const campaign = await c.get('CrmCampaign', run.campaign_id)
  const [row] = await findRecipients(c.queries, run_id, { ids: [recipient_id], limit: 1 })
  if (!row) throw reviewOver()
  const { contacts } = await findOptions(
    row.customer,
    campaign,
    await campaignChannel(campaign.channel).open(campaign, c),
    c,
  )
  return contacts.map(({ customer_id, contact_key, value, label, owner, relationship, reason }) => ({
    customer_id,
    contact_key,
    value,
    ...(label && { label }),
    contactOwner: owner,
    relationship: relationship ?? null,
    qualificationReason: reason ?? null,
  }))
}
