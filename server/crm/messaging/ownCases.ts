import type { AnswerOf, InputOf } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import { isShareOpen, type PortalShare } from '#common/crm/messaging/conversations/records.ts'
import type * as functions from '#common/crm/messaging/functions.ts'
import type { PortalCase, PortalMessage } from '#common/crm/messaging/functions.ts'
import { createRateLimit } from '#server/core/accounts/createRateLimit.ts'
import { notFound } from '#server/core/errors.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { listCrmPeople } from '#server/crm/foundation/shared/access/crmPeople.ts'
import { findKeeper } from '#server/crm/foundation/shared/access/findKeepers.ts'
import { conversationClosed, intakeClosed, tooManyRequests } from '#server/crm/messaging/errors.ts'
import { endOfOwnShare, goOn, watchConversation } from '#server/crm/messaging/shareCases.ts'
import { customerWrote } from '#server/crm/messaging/shared/customerWrote.ts'
import { findIntake } from '#server/crm/messaging/shared/findIntake.ts'
import { noteWritten } from '#server/crm/messaging/shared/messageArrived.ts'
import { shareOf } from '#server/crm/messaging/shared/shareOf.ts'
import { forCustomer, openPortal, type OpenPortal } from '#server/crm/portal/shared/openPortal.ts'
import { tellPortal } from '#server/crm/portal/shared/tellPortal.ts'
import { createRecord } from '#server/crm/records/shared/changeRecord.ts'

type Conversation = PortalShare

const SHOWN = 50
const MOST_CASES = 200
const MOST_A_DAY = 10
const DAY_MS = 24 * 3_600_000
const countMessage = createRateLimit({ most: 30 })

/** What leaves the workspace of a message. */
const messageOf = ({ id, authorship, body, created_date }: RecordOf<'CrmMessage'>): PortalMessage => ({
  id,
  authorship,
  body,
  created_date,
})
/** And of a ticket: nothing of what colleagues call it. For its customer one in the archive is closed. */
const caseOf = (
  { id, label, can_reply }: Conversation,
  { status, archived_at }: RecordOf<'CrmRecord'>,
): PortalCase => ({
  id,
  label,
  status: archived_at ? 'CLOSED' : status,
  can_reply: can_reply && !archived_at,
})

/** What is shared with the caller at this moment, with the tickets: those of another customer are not. */
async function findCases({ principal, customers, inside }: OpenPortal, id?: string) {
  const query = { principal_id: principal.id, revoked_at: null, ...(id && { id }) }
  const shared = await inside.list('CrmConversation', { query, sort: '-updated_date', limit: MOST_CASES })
  const open = shared.filter(isShareOpen)
  const ids = [...new Set(open.map(({ record_id }) => record_id))]
  const tickets = ids.length
    ? await inside.list('CrmRecord', { query: { id: ids, customer_id: customers }, limit: ids.length })
    : []
  return open.flatMap(conversation => {
    const ticket = tickets.find(({ id }) => id === conversation.record_id)
    return ticket ? { conversation, ticket } : []
  })
}

async function findCase(portal: OpenPortal, id: string) {
  const [found] = await findCases(portal, id)
  if (!found) throw notFound()
  return found
}

export async function listPortalCases(
  input: InputOf<typeof functions.listPortalCases>,
  c: Reading,
): Promise<AnswerOf<typeof functions.listPortalCases>> {
  const portal = await openPortal(input, c)
  const [cases, intake] = await Promise.all([findCases(portal), findIntake(portal.customers, portal.inside)])
  const ids = cases.map(({ conversation }) => conversation.id)
  // The newest of all are enough for most: what was quiet for long says no more than its name.
  const messages = ids.length
    ? await portal.inside.list('CrmMessage', {
        query: { conversation_id: ids },
        sort: '-created_date',
        limit: MOST_CASES,
      })
    : []
  return {
    can_create: !!intake?.enabled,
    cases: cases.map(({ conversation, ticket }) => {
      const last = messages.find(({ conversation_id }) => conversation_id === conversation.id)
      const shown = last && { ...messageOf(last), body: last.body.slice(0, 200) }
      return { ...caseOf(conversation, ticket), last: shown }
    }),
  }
}

export async function readPortalCase(
  { case_id, before, ...place }: InputOf<typeof functions.readPortalCase>,
  c: Reading,
): Promise<AnswerOf<typeof functions.readPortalCase>> {
  const portal = await openPortal(place, c)
  const { conversation, ticket } = await findCase(portal, case_id)
  const intake = await findIntake(portal.customers, portal.inside)
  const { rows, hasMore } = await portal.inside.page('CrmMessage', {
    query: { conversation_id: case_id },
    where: before ? [{ field: 'created_date', texts: ['', before], isRange: true }] : [],
    sort: '-created_date',
    limit: SHOWN,
  })
  return {
    ...caseOf(conversation, ticket),
    can_create: !!intake?.enabled,
    messages: rows.map(messageOf).toReversed(),
    has_more: hasMore,
  }
}

async function storeMessage(c: Changing, conversation_id: string, body: string) {
  const written = { conversation_id, authorship: 'CUSTOMER', body, state: 'DELIVERED' } as const
  const message = await c.asSystem.create('CrmMessage', written)
  await noteWritten(c, { id: conversation_id }, message)
  return message
}

export async function replyToPortalCase(
  { case_id, body, ...place }: InputOf<typeof functions.replyToPortalCase>,
  caller: Changing,
) {
  countMessage(caller.caller.account)
  const portal = await openPortal(place, caller)
  const { conversation, ticket } = await findCase(portal, case_id)
  if (!conversation.can_reply || ticket.archived_at) throw conversationClosed()
  const c = forCustomer(caller, place)
  const { answerer_email } = await goOn(case_id, c)
  const { id } = await storeMessage(c, case_id, body)
  await customerWrote(c, {
    workspace: place.workspace_id,
    record_id: ticket.id,
    listeners: answerer_email ? [answerer_email] : [],
    group: `CrmConversation ${case_id}`,
  })
  tellPortal(c, portal.principal.id)
  return { id }
}

export async function openPortalCase(
  { title, body, ...place }: InputOf<typeof functions.openPortalCase>,
  caller: Changing,
) {
  countMessage(caller.caller.account)
  const portal = await openPortal(place, caller)
  const { principal } = portal
  const intake = await findIntake(portal.customers, portal.inside)
  if (!intake?.enabled) throw intakeClosed()
  const c = forCustomer(caller, place)
  const query = { principal_id: principal.id, is_theirs: true }
  const latest = await c.asSystem.list('CrmConversation', { query, sort: '-created_date', limit: MOST_A_DAY })
  const isToday = (instant: string) => Date.parse(instant) > Date.now() - DAY_MS
  if (latest.length === MOST_A_DAY && isToday(latest.at(-1)!.created_date)) throw tooManyRequests()

  // What is gone by now is replaced by the customer's owner.
  const [queue] = await c.asSystem.list('CrmQueue', { query: { id: intake.queue_id ?? '', archived: false } })
  const [other] = queue ? [] : await c.asSystem.list('CrmQueue', { query: { archived: false }, limit: 1 })
  const queue_id = (queue ?? other)?.id
  if (!queue_id) throw intakeClosed()
  const [person] = queue ? await listCrmPeople(c, [intake.owner_email]) : []
  const ticket = await createRecord(
    {
      kind: 'TICKET',
      title,
      description: body,
      status: 'OPEN',
      priority: 'NORMAL',
      customer_id: principal.customer_id,
      queue_id,
      owner_email: person?.email ?? (await findKeeper(c, await c.asSystem.get('CrmCustomer', principal.customer_id))),
    },
    c,
  )
  const conversation = await c.asSystem.create('CrmConversation', {
    record_id: ticket.id,
    channel: 'PORTAL',
    principal_id: principal.id,
    label: title,
    can_reply: true,
    is_theirs: true,
    expires_at: endOfOwnShare(),
  })
  await watchConversation(c, shareOf(conversation))
  await storeMessage(c, conversation.id, body)
  await customerWrote(c, {
    workspace: place.workspace_id,
    record_id: ticket.id,
    group: `CrmConversation ${conversation.id}`,
  })
  tellPortal(c, principal.id)
  return { id: conversation.id }
}
