import type { RecordOf } from '#common/core/records.ts'
import { cutText } from '#common/core/text/cutText.ts'
import { sectionOfChannel } from '#common/crm/messaging/conversations/channels.ts'
import {
  type ConversationChannel,
  MOST_CHAT_LETTERS,
  type MessageFile,
  statesOf,
} from '#common/crm/messaging/conversations/records.ts'
import { waitForTurn } from '#server/core/database/waitForTurn.ts'
import type { Changing } from '#server/core/feature.ts'
import { withoutTurns } from '#server/core/files/files.ts'
import { systemOf } from '#server/core/reach/callers.ts'
import { isOptOut } from '#server/crm/consent/shared/optOutByText.ts'
import { findContactOwner } from '#server/crm/customers/shared/findContactOwner.ts'
import { type Connection, findHearers, findInbox } from '#server/crm/messaging/conversations/inboxes.ts'
import { customerWrote, endSequences, tellOfNews } from '#server/crm/messaging/shared/customerWrote.ts'
import { findPlanners } from '#server/crm/messaging/shared/findPlanners.ts'
import { askedAt } from '#server/crm/messaging/shared/findUnansweredMessage.ts'
import { isByNumber, isNumberTakenOut } from '#server/crm/messaging/shared/hasReaderLeft.ts'
import { numberOf } from '#server/crm/messaging/shared/numberOf.ts'

type Conversation = RecordOf<'CrmConversation'>

export interface Arrived {
  connection: Connection & { channel: ConversationChannel; account_id?: string }
  /** Who has written, as the channel knows them. Nobody else there may have the same id. */
  from: { id: string; name?: string; phone?: string }
  /** The number of ours to which they have written, where the connection has several: each has a conversation of its own. */
  line?: string
  /** What the channel calls the message: it is stored once, however often it arrives. */
  external_id?: string
  body: string
  files?: MessageFile[]
  /** When it was written, if that is known. */
  at?: string
}

const MOST_FILES = 20
/** So much of a message stands in the list. */
const BEGINNING = 200
/** What was written so long ago comes late. */
const LATE_MS = 60_000

/** What a list shows of a conversation after this message. */
export const lastOf = (message: RecordOf<'CrmMessage'>) => ({
  last_at: message.created_date,
  last: {
    body: cutText(message.body, BEGINNING) || (message.files?.[0]?.name ?? ''),
    authorship: message.authorship,
    ...(message.authorship === 'STAFF' && !message.is_automatic && { by: message.created_by }),
    ...(message.not_before && { not_before: message.not_before }),
  },
})

/** What a provider calls a message, so that no other connection has the same. */
export const externalId = (connection: Pick<Connection, 'id'>, id: string) => `${connection.id} ${id}`

/** Several conversations by text can go on with one number. More nobody has. */
const MOST_AT_ONCE = 100

/**
 * Where somebody goes on who writes to one of our lines: with what has come to them from there last, whichever line that conversation mostly
 * uses, or with what they have written there since.
 */
async function findTexts(c: Changing, { connection, from, line }: Arrived) {
  const query = { contact: from.id, channel: 'SMS' } as const
  const conversations = await c.asSystem.list('CrmConversation', { query, sort: '-last_at', limit: MOST_AT_ONCE })
  if (!conversations.length) return
  const byId = new Map(conversations.map(conversation => [conversation.id, conversation]))
  const messages = await c.asSystem.list('CrmMessage', {
    query: { conversation_id: [...byId.keys()], state: [...statesOf('SENT'), 'UNKNOWN'] },
    sort: '-created_date',
    limit: MOST_AT_ONCE,
  })
  const leftAt = ({ left_at, created_date }: RecordOf<'CrmMessage'>) => left_at ?? created_date
  const [last] = messages
    .filter(message => {
      const way = message.from ?? byId.get(message.conversation_id)!
      return way.channel_id === connection.id && way.line === line
    })
    .toSorted((one, other) => leftAt(other).localeCompare(leftAt(one)))
  return last && byId.get(last.conversation_id)
}

/**
 * A chat stays with its record when another connection of the same account has taken the place of the one that was put away. `own`: their last one
 * here, which may be older if this connection was put away itself meanwhile.
 */
async function takeOver(c: Changing, { connection, from }: Arrived, own: Conversation | undefined) {
  const { id, channel, account_id } = connection
  if (!account_id || channel === 'SMS' || channel === 'PORTAL') return own
  const former = await c.asSystem.list('CrmChannel', { query: { channel, archived: true } })
  const channel_id = former.flatMap(each => (each.account_id === account_id ? each.id : []))
  const query = { contact: from.id, channel_id }
  const [last] = channel_id.length
    ? await c.asSystem.list('CrmConversation', { query, sort: '-created_date', limit: 1 })
    : []
  if (!last?.record_id || (own && own.created_date > last.created_date)) return own
  const inbox = await findInbox(c, connection)
  return c.asSystem.update('CrmConversation', last.id, { channel_id: id, inbox_id: inbox.id })
}

/** Whoever writes from a number that was given up is somebody else. In other chats it is still the same person, without that number. */
const forgetNumber = async (c: Changing, conversation: Conversation) =>
  isByNumber(conversation) ? undefined : c.asSystem.update('CrmConversation', conversation.id, { phone: null })

/**
 * Finds what somebody has to go on in, or begins it: after a ticket is closed or its record archived, they begin anew, and so does whoever has got
 * a number that was somebody else's.
 */
async function findConversation(c: Changing, arrived: Arrived) {
  const { connection, from, line } = arrived
  const query = { contact: from.id, channel_id: connection.id }
  const [own] = line ? [] : await c.asSystem.list('CrmConversation', { query, sort: '-created_date', limit: 1 })
  const found = line ? await findTexts(c, arrived) : await takeOver(c, arrived, own)
  const last = found && (await isNumberTakenOut(found, c)) ? await forgetNumber(c, found) : found
  const [record] = last?.record_id ? await c.asSystem.list('CrmRecord', { query: { id: last.record_id } }) : []
  const isOver = !!record && (!!record.archived_at || record.status === 'CLOSED')
  if (last && !isOver) return last
  const inbox = await findInbox(c, connection)
  return c.asSystem.create('CrmConversation', {
    channel: connection.channel,
    label: cutText(from.name?.trim() ?? '', 200) || last?.label || '',
    channel_id: connection.id,
    inbox_id: inbox.id,
    contact: from.id,
    ...(line && { line }),
    phone: from.phone ?? last?.phone ?? null,
    customer_id: last?.customer_id ?? null,
    // Nobody knows yet whether they mean that.
    ...(record?.kind === 'TICKET' && !record.archived_at && { former_ticket_id: record.id }),
    answerer_email: connection.owner_email,
  })
}

/**
 * Stores what a customer or a stranger has written by a connection, and does all that follows from it. Each channel calls this, with a
 * context of whichever caller.
 */
export async function messageArrived(caller: Changing, arrived: Arrived) {
  const { connection, from, line, external_id, body, files, at } = arrived
  // Whoever has sent its files stays who they are: nobody else could name them.
  const c = caller.as({ ...systemOf(connection.workspace_id ?? ''), account: caller.caller.account })
  // Two messages at once would begin two conversations.
  await waitForTurn(c.queries, `messages of ${connection.id} from ${from.id}`)
  if (external_id) {
    const query = { external_id: externalId(connection, external_id) }
    const [message] = await c.asSystem.list('CrmMessage', { query, limit: 1 })
    if (message)
      return { message, conversation: await c.asSystem.get('CrmConversation', message.conversation_id), isNew: false }
  }
  const found = await findConversation(c, arrived)
  const isUsual = found.channel_id === connection.id && found.line === line
  const message = await c.asSystem.create('CrmMessage', {
    conversation_id: found.id,
    authorship: 'CUSTOMER',
    body: cutText(body, MOST_CHAT_LETTERS),
    state: 'DELIVERED',
    ...(line && !isUsual && { from: { channel_id: connection.id, line } }),
    ...(files?.length && {
      files: files.slice(0, MOST_FILES).map(file => ({ ...file, name: cutText(withoutTurns(file.name), 200) })),
    }),
    ...(external_id && { external_id: externalId(connection, external_id) }),
    ...(at && Date.parse(at) < Date.now() - LATE_MS && { written_at: at }),
  })
  const label = found.label || (line && (await findContactOwner(from.id, c))?.name) || ''
  const more = { ...(from.phone && { phone: from.phone }), ...(label !== found.label && { label }) }
  // Whoever only wants no more texts waits for no answer: nobody may give one.
  const isOver = !!line && isOptOut(message.body)
  const conversation = isOver
    ? await c.asSystem.update('CrmConversation', found.id, {
        ...lastOf(message),
        ...more,
        ...(!found.last_at && { is_hidden: true as const }),
      })
    : await noteWritten(c, found, message, more)
  await tellOfMessage(c, conversation, connection, { isOptOut: isOver, sent_at: askedAt(message) })
  return { message, conversation, isNew: true }
}

/** The customer waits from their first message on. */
export const noteWritten = (
  c: Changing,
  { id }: Pick<Conversation, 'id'>,
  message: RecordOf<'CrmMessage'>,
  more: Partial<Pick<Conversation, 'label' | 'phone'>> = {},
) =>
  c.asSystem.update('CrmConversation', id, ({ waiting_since }) => ({
    ...lastOf(message),
    ...more,
    is_waiting: true as const,
    is_hidden: null,
    waiting_since: waiting_since ?? askedAt(message),
  }))

async function tellOfMessage(
  c: Changing,
  conversation: Conversation,
  connection: Connection,
  { isOptOut, sent_at }: { isOptOut: boolean; sent_at: string },
) {
  const { id, record_id, channel, answerer_email } = conversation
  const listeners = answerer_email ? [answerer_email] : []
  const group = `CrmConversation ${id}`
  const { workspace } = c.caller
  const number = numberOf(conversation)
  if (record_id) return customerWrote(c, { workspace, record_id, number, listeners, group, isOptOut, sent_at })
  await endSequences(c, { id: conversation.customer_id, contact_keys: number }, sent_at)
  if (isOptOut) return
  await tellOfNews(c, conversation, [...listeners, ...(await findHearers(c, connection))], {
    url: `/CRM?section=${sectionOfChannel(channel)}&conversation=${id}`,
    group,
    planners: await findPlanners({ conversation_id: [id], threadId: [] }, c),
  })
}
