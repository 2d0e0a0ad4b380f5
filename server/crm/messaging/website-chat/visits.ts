import { createHash, randomUUID } from 'node:crypto'
import type { AnswerOf, InputOf } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import { limitsOf } from '#common/crm/messaging/channels/gatewayLimits.ts'
import type * as functions from '#common/crm/messaging/website-chat/functions.ts'
import type { VisitorMessage } from '#common/crm/messaging/website-chat/functions.ts'
import { waitForTurn } from '#server/core/database/waitForTurn.ts'
import { notFound } from '#server/core/errors.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { addressOf, findSent } from '#server/core/files/files.ts'
import { grantFiles, visitorNamed } from '#server/core/files/visitors.ts'
import { job, type Working } from '#server/core/jobs/jobs.ts'
import { networkOf } from '#server/core/networkOf.ts'
import { systemOf } from '#server/core/reach/callers.ts'
import { renewStanding } from '#server/crm/messaging/conversations/followMessages.ts'
import { messageArrived } from '#server/crm/messaging/shared/messageArrived.ts'
import { noteState } from '#server/crm/messaging/shared/noteState.ts'
import { findGateway } from '#server/crm/messaging/website-chat/chatPage.ts'
import { countInWindow } from '#server/crm/messaging/website-chat/countInWindow.ts'
import { chatClosed, filesGone, tooManyChats, tooManyMessages } from '#server/crm/messaging/website-chat/errors.ts'
import { hasPublicLink, makePublicLink, openPublicLink } from '#server/sharing/shared/publicLinks.ts'

/** A link of this purpose is a session: with its token a visitor goes on, also on the next page of the website. */
export const SESSION = 'website-chat'
/** Who a visitor is, for as long as the session lasts: a closed ticket ends a conversation, and not that. */
interface Session {
  contact: string
  gateway_id: string
  /** When it ends. */
  until?: string
}

const SHOWN = 50
const HOUR_MS = 3_600_000
const countSessions = countInWindow(HOUR_MS)
const countMessages = countInWindow(60_000)

/** What a visitor reads of a message: nothing of who has written it. */
const messageOf = ({
  id,
  authorship,
  state,
  body,
  files = [],
  created_date,
  external_id,
}: RecordOf<'CrmMessage'>): VisitorMessage => ({
  id,
  ...(external_id && { message_id: external_id.split(' ').at(-1) }),
  isMine: authorship === 'CUSTOMER',
  ...(authorship === 'STAFF' && state === 'ACCEPTED' && { isNew: true }),
  body,
  files: files.map(({ name, size = 0 }) => ({ name, size })),
  created_date,
})

async function openSession(c: Reading, token: string) {
  const { workspace, options } = await openPublicLink<'CrmConversation', Session>(c, SESSION, token)
  return { workspace, ...options, gateway: await findGateway(c, workspace, options.gateway_id) }
}

interface Visit {
  workspace: string
  conversation_id: string
}
export const watchVisit = job<Visit>('endOfWebsiteChat')

/** Colleagues answer only as long as the visitor can read it. */
async function noteEnd(c: Changing, { id, workspace_id, expires_at }: RecordOf<'CrmConversation'>, until?: string) {
  if (!until || expires_at === until) return
  const workspace = workspace_id ?? ''
  await c.systemIn(workspace).update('CrmConversation', id, { expires_at: until })
  await c.start(watchVisit, { workspace, conversation_id: id }, { after: new Date(until) })
}

/** What a colleague has written and the visitor has not fetched by the end reaches them no more, nor does an answer to what they have asked. */
export const endVisit = ({ workspace, conversation_id }: Visit, { change }: Working) =>
  change(async c => {
    const query = { conversation_id, authorship: 'STAFF', state: 'ACCEPTED', is_automatic: null } as const
    for (const { id } of await c.systemIn(workspace).list('CrmMessage', { query }))
      await noteState(c, { workspace, message_id: id }, 'UNDELIVERABLE')
    await renewStanding(conversation_id, c.as(systemOf(workspace)))
  })

export async function beginWebsiteChat(
  { workspace, gateway_id, token, message_id, body }: InputOf<typeof functions.beginWebsiteChat>,
  c: Changing,
) {
  // The page may not have heard that this was done.
  await waitForTurn(c.queries, `${SESSION} ${createHash('sha256').update(token).digest('hex')}`)
  if (await hasPublicLink(c, SESSION, token)) return writeToWebsiteChat({ token, message_id, body }, c)
  const gateway = await findGateway(c, workspace, gateway_id)
  if (!gateway.enabled || gateway.archived) throw chatClosed()
  const { newSessionsPerIpHour, sessionHours } = limitsOf(gateway.limits)
  if (!countSessions(`${gateway_id} ${networkOf(c.origin.address)}`, newSessionsPerIpHour)) throw tooManyChats()
  const contact = randomUUID()
  const { conversation, message } = await messageArrived(c, {
    connection: { ...gateway, channel: 'WEBSITE' },
    from: { id: contact },
    external_id: `${contact} ${message_id}`,
    body,
  })
  const until = new Date(Date.now() + sessionHours * HOUR_MS)
  await noteEnd(c, conversation, until.toISOString())
  await makePublicLink(c, {
    purpose: SESSION,
    kind: 'CrmConversation',
    record: conversation,
    from: 'business',
    until,
    options: { contact, gateway_id, until: until.toISOString() } satisfies Session,
    token,
  })
  return messageOf(message)
}

export async function writeToWebsiteChat(
  { token, message_id, body, files = [] }: InputOf<typeof functions.writeToWebsiteChat>,
  c: Changing,
) {
  const { workspace, contact, gateway, until } = await openSession(c, token)
  const { messagesPerMinute, filesPerMessage } = limitsOf(gateway.limits)
  if (!countMessages(contact, messagesPerMinute)) throw tooManyMessages()
  const visitor = visitorNamed(contact, gateway.id)
  const sent = await findSent(c.queries, visitor, files)
  if (files.length > filesPerMessage || sent.some(file => !file) || !(body || files.length)) throw filesGone()
  // They name files that they have sent themselves.
  const { conversation, message } = await messageArrived(c.as({ ...systemOf(workspace), account: visitor }), {
    connection: { ...gateway, channel: 'WEBSITE' },
    from: { id: contact },
    external_id: `${contact} ${message_id}`,
    body,
    files: sent.flatMap(file =>
      file ? [{ id: file.key, name: file.name, type: file.type, size: file.size, url: addressOf(file.key) }] : [],
    ),
  })
  await noteEnd(c, conversation, until)
  return messageOf(message)
}

/** Several, if a ticket was closed in between. */
async function findConversations(c: Reading, token: string) {
  const { workspace, contact, gateway_id } = await openSession(c, token)
  const inside = c.systemIn(workspace)
  const query = { contact, channel_id: gateway_id }
  const conversations = await inside.list('CrmConversation', { query, limit: 100 })
  return { workspace, inside, ids: conversations.map(({ id }) => id) }
}

export async function readWebsiteChat(
  { token, before }: InputOf<typeof functions.readWebsiteChat>,
  c: Reading,
): Promise<AnswerOf<typeof functions.readWebsiteChat>> {
  const { inside, ids } = await findConversations(c, token)
  if (!ids.length) throw notFound()
  const { rows, hasMore } = await inside.page('CrmMessage', {
    query: { conversation_id: ids, state: ['ACCEPTED', 'DELIVERED'] },
    where: before ? [{ field: 'created_date', texts: ['', before], isRange: true }] : [],
    sort: '-created_date',
    limit: SHOWN,
  })
  return { messages: rows.map(messageOf).toReversed(), hasMore }
}

/** The page has shown what colleagues have written. */
export async function confirmWebsiteMessages(
  { token, message_ids }: InputOf<typeof functions.confirmWebsiteMessages>,
  c: Changing,
) {
  const { workspace, inside, ids } = await findConversations(c, token)
  const query = { id: message_ids, conversation_id: ids, authorship: 'STAFF', state: 'ACCEPTED' } as const
  const shown = ids.length ? await inside.list('CrmMessage', { query, limit: message_ids.length }) : []
  for (const { id } of shown) await noteState(c, { workspace, message_id: id }, 'DELIVERED')
  return { confirmed: shown.length }
}

export async function grantChatFiles({ token }: InputOf<typeof functions.grantChatFiles>, c: Changing) {
  const { contact, gateway } = await openSession(c, token)
  const limits = limitsOf(gateway.limits)
  if (!limits.filesPerMessage) throw notFound()
  const upload_grant = await grantFiles(c.queries, gateway.id, {
    visitor: contact,
    most: { file: limits.attachmentBytes, all: limits.attachmentBytesPerSession, day: limits.attachmentBytesPerDay },
  })
  return { upload_grant }
}
