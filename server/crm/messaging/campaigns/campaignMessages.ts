import { randomUUID } from 'node:crypto'
import type { InputOf } from '#common/core/functions.ts'
import { seesContacts } from '#common/crm/governance/fieldAccess.ts'
import type * as functions from '#common/crm/messaging/campaigns/functions.ts'
import type { CampaignMessage } from '#common/crm/messaging/campaigns/messages.ts'
import { MOST_RECIPIENTS } from '#common/crm/messaging/campaigns/records.ts'
import { isProviderId } from '#common/usage/smsPanels.ts'
import { stale, wrongInput } from '#server/core/errors.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { notUncertain, reviewOver } from '#server/crm/messaging/campaigns/errors.ts'
import { lookUp } from '#server/crm/messaging/campaigns/lookUpLetters.ts'
import {
  countRecipients,
  findRecipients,
  noteReview,
  type RecipientRow,
} from '#server/crm/messaging/campaigns/queries.ts'
import { campaignChannel } from '#server/crm/messaging/campaigns/shared/offerCampaignChannel.ts'
import { noteState } from '#server/crm/messaging/shared/noteState.ts'

interface Place {
  run_id: string
  recipient_id: number
}

async function findMessage({ run_id, recipient_id }: Place, c: Reading | Changing) {
  const [row] = await findRecipients(c.queries, run_id, { ids: [recipient_id], limit: 1 })
  // What has not left after all waits once more.
  if (!row?.changed || (!row.state && row.reason)) throw reviewOver()
  return row
}

const MOST_ANSWERS = 20

/** Where their answer stands: beside what they got, or with another customer who has the same number. */
async function findAnswered({ message, key: contact, left_at, changed }: RecipientRow, c: Reading) {
  const [sent] = message ? await c.asSystem.list('CrmMessage', { query: { id: message } }) : []
  if (sent) return { conversation_id: [sent.conversation_id], since: sent.created_date }
  const talks = contact ? await c.asSystem.list('CrmConversation', { query: { contact, channel: 'SMS' } }) : []
  return { conversation_id: talks.map(({ id }) => id), since: left_at ?? changed! }
}

/** What a customer has written since, for those who may open the conversation: it can be about whatever. */
async function readAnswers(row: RecipientRow, c: Reading) {
  const { conversation_id, since } = await findAnswered(row, c)
  if (!conversation_id.length) return []
  const found = await c.list('CrmMessage', {
    query: { conversation_id, authorship: 'CUSTOMER' },
    where: [{ field: 'created_date', texts: [since, ''], isRange: true }],
    sort: 'created_date',
    limit: MOST_ANSWERS,
  })
  return found.map(({ body, created_date: at }) => ({ body, at }))
}

/** What one customer got, and what is known of that. */
export async function readCampaignMessage(
  place: InputOf<typeof functions.readCampaignMessage>,
  c: Reading,
): Promise<CampaignMessage> {
  const row = await findMessage(place, c)
  const run = await c.get('CrmCampaignRun', place.run_id)
  const { channel } = await c.get('CrmCampaign', run.campaign_id)
  const from = { query: { id: run.connection_id } }
  const [panel] = channel === 'SMS' ? await c.asSystem.list('SmsPanel', from) : []
  const [mailbox] = channel === 'EMAIL' ? await c.asSystem.list('MailboxConnection', from) : []
  const canEdit = await c.holds('CrmCampaignRun', run.id, 'EDIT')
  const isSeen = seesContacts(c.caller)
  return {
    channel,
    customer: { id: row.customer, kind: row.kind },
    reader: { customerName: row.name, contactOwner: row.owner, variant: row.variant },
    state: row.state ?? 'QUEUED',
    updatedAt: row.changed!,
    leftAt: row.left_at,
    body: row.body,
    answers: row.answered ? await readAnswers(row, c) : [],
    answeredAt: row.answered,
    senderLine: run.sender_line ?? mailbox?.address ?? null,
    destination: isSeen ? row.value : null,
    panel: panel ? { name: panel.name, provider: panel.provider, accountName: panel.accountName } : null,
    problem: isSeen ? row.problem : null,
    checkedAt: row.checked,
    conflict: row.conflict,
    reviews: row.reviews ?? [],
    canReconcile: canEdit && row.state === 'UNKNOWN',
    canCheckReceipt: canEdit && !!row.external && !!campaignChannel(channel).lookUp,
  }
}

export async function checkCampaignMessage(place: InputOf<typeof functions.checkCampaignMessage>, c: Reading) {
  const row = await findMessage(place, c)
  if (row.external) await lookUp([row], c)
  return readCampaignMessage(place, c)
}

/** Somebody has looked at the provider's own page what became of a message. Nothing is sent because of that. */
export async function reviewCampaignMessage(
  {
    expectedUpdatedAt,
    outcome,
    providerMessageId,
    evidence,
    isForAll,
    ...place
  }: InputOf<typeof functions.reviewCampaignMessage>,
  c: Changing,
) {
  // Until this is over nobody else says something of this run.
  await c.asSystem.update('CrmCampaignRun', place.run_id, {})
  const row = await findMessage(place, c)
  if (row.changed !== expectedUpdatedAt) throw stale()
  if (row.state !== 'UNKNOWN') throw notUncertain()
  const run = await c.get('CrmCampaignRun', place.run_id)
  const { channel, last_run_id } = await c.get('CrmCampaign', run.campaign_id)
  const [panel] = await c.asSystem.list('SmsPanel', { query: { id: run.connection_id } })
  // Nobody is asked by that what has become of an email.
  const external = outcome === 'SUBMITTED' && channel === 'SMS' ? providerMessageId : null
  if (external !== null && panel && !isProviderId(panel.provider, external))
    throw wrongInput('This does not look like a message ID of the provider.')
  const isLost = outcome === 'NOT_SUBMITTED'
  // Whoever has got nothing gets it with those who still wait, unless nobody is to get more, or it has gone out to them again.
  const isOpen = run.controlState !== 'CANCELLED' && last_run_id === run.id
  const state = isLost ? 'NOT_SUBMITTED' : 'ACCEPTED'
  const others = { state: 'UNKNOWN', limit: MOST_RECIPIENTS }
  const rows = isLost && isForAll ? await findRecipients(c.queries, run.id, others) : [row]
  const review = { id: randomUUID(), outcome, evidence, by: c.caller.email, at: new Date().toISOString() }
  const ids = rows.map(({ nr }) => nr)
  await noteReview(c.queries, run.id, ids, { state: isLost && isOpen ? null : state, external, review })
  for (const { message } of rows)
    if (message) await noteState(c, { workspace: c.caller.workspace, message_id: message }, state)
  return c.asSystem.update('CrmCampaignRun', run.id, {
    ...(await countRecipients(c.queries, run.id)),
    ...(isLost &&
      isOpen &&
      run.controlState === 'ENDED' && { controlState: 'PAUSED', paused_for: 'NOT_SUBMITTED', ended_at: null }),
  })
}
