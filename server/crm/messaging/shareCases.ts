import type { InputOf } from '#common/core/functions.ts'
import { isShareOpen, type PortalShare } from '#common/crm/messaging/conversations/records.ts'
import type * as functions from '#common/crm/messaging/functions.ts'
import { isTicketOver } from '#common/crm/records/recordLabels.ts'
import { wrongInput } from '#server/core/errors.ts'
import type { Changing, Followed, Reading } from '#server/core/feature.ts'
import { type Job, job } from '#server/core/jobs/jobs.ts'
import { systemOf } from '#server/core/reach/callers.ts'
import { findProfileIds, findProfiles } from '#server/crm/customers/shared/findProfiles.ts'
import { checkCrmPeople } from '#server/crm/foundation/shared/access/crmPeople.ts'
import { findKeepers } from '#server/crm/foundation/shared/access/findKeepers.ts'
import { storeAnswer } from '#server/crm/messaging/conversations/send.ts'
import { accountGone, conversationClosed, writesOnTheirPage } from '#server/crm/messaging/errors.ts'
import { tellReaders } from '#server/crm/messaging/shared/customerWrote.ts'
import { findIntake } from '#server/crm/messaging/shared/findIntake.ts'
import { shareOf } from '#server/crm/messaging/shared/shareOf.ts'
import { tellCustomer } from '#server/crm/messaging/tellOfCase.ts'
import { listAudiences } from '#server/crm/portal/shared/listAudiences.ts'
import { tellPortal } from '#server/crm/portal/shared/tellPortal.ts'
import { changeRecord, checkQueue } from '#server/crm/records/shared/changeRecord.ts'

type Conversation = PortalShare

const HOUR_MS = 3_600_000
/** So long somebody still follows what they have begun, after that is over or the last message. */
const OWN_SHARE_MS = 30 * 24 * HOUR_MS
export const endOfOwnShare = () => new Date(Date.now() + OWN_SHARE_MS).toISOString()

export async function listPortalAccounts({ record_id }: InputOf<typeof functions.listPortalAccounts>, c: Reading) {
  const { customer_id } = await c.get('CrmRecord', record_id)
  return (await listAudiences(customer_id, c)).map(({ shown }) => shown)
}

/** The ticket stays as it is until this change is over. */
async function hold(record_id: string, c: Changing) {
  const ticket = await changeRecord(record_id, () => ({}), c)
  if (ticket.kind !== 'TICKET') throw wrongInput('Only tickets are shared.')
  return ticket
}

export const watchEnd: Job<{ conversation_id: string; workspace: string }> = job('endOfPortalCase')

export const watchConversation = (c: Changing, { id, workspace_id, expires_at }: Conversation) =>
  c.start(watchEnd, { conversation_id: id, workspace: workspace_id ?? '' }, { after: new Date(expires_at) })

async function prolong(conversation_id: string, c: Changing) {
  const conversation = await c.asSystem.update('CrmConversation', conversation_id, { expires_at: endOfOwnShare() })
  await watchConversation(c, shareOf(conversation))
}

/**
 * Whoever has the ticket hears that its customer follows it no more, if there is still something to do. What a customer has begun does not end
 * before that.
 */
export async function tellOfEnd(
  { conversation_id, workspace }: { conversation_id: string; workspace: string },
  c: Changing,
) {
  const inside = c.as(systemOf(workspace))
  const [conversation] = await inside.asSystem.list('CrmConversation', { query: { id: conversation_id } })
  if (!conversation || conversation.revoked_at || isShareOpen(conversation)) return
  const { principal_id, record_id, is_theirs } = shareOf(conversation)
  tellPortal(inside, principal_id)
  const [ticket] = await inside.asSystem.list('CrmRecord', { query: { id: record_id, archived_at: null } })
  if (!ticket || isTicketOver(ticket.status)) return
  if (is_theirs) return prolong(conversation_id, inside)
  const keepers = await findKeepers(inside, ticket)
  await tellReaders(
    inside,
    ticket,
    keepers.map(({ email }) => email),
    {
      title: 'The customer cannot follow this any more',
      url: `/CRM?section=tickets&record=${ticket.id}`,
      group: `CrmConversation ${conversation_id}`,
    },
  )
}

export async function sharePortalCase(
  { record_id, principal_id, hours, ...share }: InputOf<typeof functions.sharePortalCase>,
  c: Changing,
) {
  const ticket = await hold(record_id, c)
  const account = (await listAudiences(ticket.customer_id, c)).find(({ shown }) => shown.id === principal_id)?.principal
  if (!account) throw accountGone()
  const query = { record_id, principal_id, channel: 'PORTAL' } as const
  const offered = { ...share, expires_at: new Date(Date.now() + hours * HOUR_MS).toISOString() }
  // Whoever has followed it before finds what both have written, and the files.
  const [last] = await c.asSystem.list('CrmConversation', { query, sort: '-created_date', limit: 1 })
  const conversation = shareOf(
    last
      ? await c.asSystem.update('CrmConversation', last.id, { ...offered, revoked_at: null })
      : await c.asSystem.create('CrmConversation', { ...query, ...offered }),
  )
  await watchConversation(c, conversation)
  await tellCustomer(c, conversation, account, 'SHARED')
  return conversation
}

export async function revokePortalCase({ conversation_id }: InputOf<typeof functions.revokePortalCase>, c: Changing) {
  const conversation = await c.asSystem.update('CrmConversation', conversation_id, conversation => ({
    revoked_at: shareOf(conversation).revoked_at ?? new Date().toISOString(),
  }))
  tellPortal(c, shareOf(conversation).principal_id)
  return conversation
}

export async function answerPortalCase(
  { conversation_id, body, asks_reply }: InputOf<typeof functions.answerPortalCase>,
  c: Changing,
) {
  const { record_id } = shareOf(await c.get('CrmConversation', conversation_id))
  const ticket = await hold(record_id, c)
  const conversation = await goOn(conversation_id, c)
  const account = (await listAudiences(ticket.customer_id, c)).find(
    ({ shown }) => shown.id === conversation.principal_id,
  )?.principal
  if (!account) throw accountGone()
  const message = await storeAnswer(c, conversation, { body, asks_reply })
  await tellCustomer(c, conversation, account, 'ANSWERED')
  return message
}

/** Refuses what has ended. With each message, what a customer has begun goes on. */
export async function goOn(conversation_id: string, c: Changing) {
  const saved = await c.asSystem.update('CrmConversation', conversation_id, conversation => {
    if (!isShareOpen(conversation)) throw conversationClosed()
    return conversation.is_theirs ? { expires_at: endOfOwnShare() } : {}
  })
  const conversation = shareOf(saved)
  if (conversation.is_theirs) await watchConversation(c, conversation)
  return conversation
}

export async function savePortalIntake(
  { customer_id, revision, ...choice }: InputOf<typeof functions.savePortalIntake>,
  c: Changing,
) {
  if (choice.enabled) await checkQueue(choice.queue_id, c)
  if (choice.enabled || choice.referrals) await checkCrmPeople(c, [choice.owner_email])
  const profiles = (await findProfiles(customer_id, c)).map(({ id }) => id)
  const known = await findIntake(profiles, c.asSystem)
  // Each profile keeps its own, which holds again if they are separated. The one that people see is changed last: it counts until then.
  for (const { id } of await c.asSystem.list('PortalIntakePolicy', { query: { customer_id: profiles } }))
    if (id !== known?.id) await c.asSystem.update('PortalIntakePolicy', id, choice)
  const saved = known
    ? await c.asSystem.update('PortalIntakePolicy', known.id, choice, revision)
    : await c.asSystem.create('PortalIntakePolicy', { customer_id: profiles[0]!, ...choice })
  for (const { id } of await c.asSystem.list('PortalPrincipal', { query: { customer_id: profiles, revoked_at: null } }))
    tellPortal(c, id)
  return saved
}

/**
 * What another customer gets goes from the pages of those who had it before, but not as long as they can write there: that would wait for nobody.
 * What a customer has begun stays on their page for some time after it is over.
 */
export async function followTickets(changes: Followed<'CrmRecord'>[], system: Changing) {
  for (const { id: record_id, changed, workspaceId } of changes) {
    const { customer_id, status, archived_at } = changed
    const isOver = isTicketOver(status?.to) || !!archived_at?.to
    if (!customer_id && !isOver) continue
    const c = system.as(systemOf(workspaceId))
    const own = await c.asSystem.list('CrmConversation', { query: { record_id, channel: 'PORTAL' } })
    const open = own.filter(isShareOpen)
    if (customer_id?.to) {
      await checkWriters(open, customer_id.to, c)
      for (const { principal_id } of own.map(shareOf)) tellPortal(c, principal_id)
    }
    if (isOver) for (const { id, is_theirs } of open) if (is_theirs) await prolong(id, c)
  }
}

async function checkWriters(shares: readonly Conversation[], customer_id: string, { asSystem: c }: Changing) {
  const id = shares.flatMap(({ principal_id, can_reply }) => (can_reply ? principal_id : []))
  if (!id.length) return
  const accounts = await c.list('PortalPrincipal', { query: { id, revoked_at: null }, limit: id.length })
  const profiles = await findProfileIds(customer_id, c)
  if (accounts.some(account => !profiles.includes(account.customer_id))) throw writesOnTheirPage()
}
