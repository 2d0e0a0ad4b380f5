import type { RecordOf } from '#common/core/records.ts'
import { statesOf } from '#common/crm/messaging/conversations/records.ts'
import type { Changing } from '#server/core/feature.ts'
import { isOptOut } from '#server/crm/consent/shared/optOutByText.ts'
import { findAllProfiles, findProfileIds } from '#server/crm/customers/shared/findProfiles.ts'
import { findLatest, noteAnswered, noteMessage, noteOptedOut } from '#server/crm/messaging/campaigns/queries.ts'
import { tellOfAnswer } from '#server/crm/messaging/campaigns/tellOfRun.ts'
import { externalId } from '#server/crm/messaging/shared/messageArrived.ts'

type Sent = Awaited<ReturnType<typeof findLatest>>[number]

/** So long an answer counts as one to what a campaign has written. */
const DAYS = 30
const since = () => new Date(Date.now() - DAYS * 24 * 3_600_000)

/** For whom a text was, and whose number that is. */
const idsOf = ({ customer, profile }: Sent) => [customer, ...(profile ? [profile] : [])]

/** Whether a later text of ours has gone there: that is what they answer. */
async function hasWrittenSince({ sent, message }: Sent, conversation_id: string, c: Changing) {
  const [latest] = await c.asSystem.list('CrmMessage', {
    query: { conversation_id, authorship: 'STAFF', state: [...statesOf('SENT'), 'UNKNOWN'] },
    sort: '-created_date',
    limit: 1,
  })
  return !!latest && latest.id !== message && Date.parse(latest.left_at ?? latest.created_date) > Date.parse(sent)
}

/** Whether the customer still has the number to which a text has gone: by now it may be another one's. */
async function isStillReached({ profile, key }: Sent, c: Changing) {
  const id = profile ? await findProfileIds(profile, c.asSystem) : []
  return !!key && (await c.asSystem.list('CrmCustomer', { query: { id, contact_keys: key }, limit: 1 })).length > 0
}

/**
 * Whoever answers a campaign by text begins a conversation, in which what they answer stands too. `c` stands in their workspace as the
 * system.
 */
export async function noteAnswer(c: Changing, conversation: RecordOf<'CrmConversation'>, body: string) {
  const { id: conversation_id, channel_id, contact, line, customer_id: known } = conversation
  if (!contact || !channel_id || !line) return
  const asked = { home: c.caller.workspace, key: contact, since: since(), connection: channel_id, line }
  const [last, ...earlier] = await findLatest(c.queries, asked)
  if (!last) return
  const profiles = known ? await findAllProfiles([last, ...earlier].flatMap(idsOf).concat(known), c) : undefined
  const isTheirs = (id: string) => !profiles || profiles.get(id) === profiles.get(known!)
  const isLast = !(await hasWrittenSince(last, conversation_id, c))
  for (const sent of [last, ...earlier]) {
    // Others can have the same number. And of what may have left before a backup was put back, nobody knows the words.
    if (sent.message || !sent.body || !idsOf(sent).some(isTheirs)) continue
    const message = await c.as({ ...c.caller, email: sent.launcher }).asSystem.create(
      'CrmMessage',
      {
        conversation_id,
        authorship: 'STAFF',
        body: sent.body,
        state: sent.state!,
        is_automatic: true,
        ...(sent.external && { external_id: externalId({ id: channel_id }, sent.external) }),
      },
      { created: sent.sent },
    )
    await noteMessage(c.queries, sent.run, sent.nr, message.id)
  }
  if (isLast) {
    await noteAnswered(c.queries, last.run, last.nr)
    if (!isOptOut(body)) await tellOfAnswer(c, conversation, last)
  }
  if (!(await isStillReached(last, c))) return
  await c.asSystem.update('CrmConversation', conversation_id, ({ label, customer_id }) =>
    label || customer_id ? {} : { label: last.owner ?? last.name, customer_id: last.profile },
  )
}

/** Whoever wants nothing more has mostly got something right before. */
export async function noteOptOut(c: Changing, key: string) {
  const [last] = await findLatest(c.queries, { home: c.caller.workspace, key, since: since() })
  if (last) await noteOptedOut(c.queries, last.run, last.nr)
}
