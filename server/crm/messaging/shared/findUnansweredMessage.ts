import type { RecordOf } from '#common/core/records.ts'
import { findMissed, hasMissed } from '#common/email/outgoing/hasMissed.ts'
import type { Reading } from '#server/core/feature.ts'
import { isOptOut } from '#server/crm/consent/shared/optOutByText.ts'
import { findProfileIds } from '#server/crm/customers/shared/findProfiles.ts'
import { listEmailConnections } from '#server/crm/messaging/shared/emailConnections.ts'
import { type MailConversation, readConversations } from '#server/crm/messaging/shared/readCustomerEmails.ts'
import { countedFrom } from '#server/crm/operations/shared/offerReplies.ts'

/** So far it looks back. */
const MOST = 20

/**
 * From when a message counts that a customer has written in a chat or by text: also if it has come late, unless it is so old that nobody counts
 * it.
 */
export const askedAt = ({ written_at, created_date }: Pick<RecordOf<'CrmMessage'>, 'created_date' | 'written_at'>) =>
  written_at && written_at > countedFrom(created_date) ? written_at : created_date

/**
 * Since when somebody waits for an answer about a record, in any of its conversations and mails, or on the website. An answer in
 * one of them says nothing of the others. What was written `after` that instant counts.
 */
export async function findUnansweredMessage(
  record_id: string,
  { asSystem: c }: Pick<Reading, 'asSystem'>,
  after: string,
) {
  const query = { record_id, is_waiting: true } as const
  const [chats, ...others] = await Promise.all([
    c.list('CrmConversation', { query, sort: '-last_at', limit: MOST }),
    findUnansweredEmail(record_id, c, after),
    findInquiry(record_id, c),
  ])
  const written = await Promise.all(chats.map(chat => findUnansweredText(chat, c, after)))
  return [...written, ...others].flatMap(since => since ?? []).toSorted()[0]
}

/** The same in one conversation on any channel, where nothing has an answer that has come since the first message without one. */
export async function findUnansweredText(
  { id: conversation_id, channel, is_waiting, waiting_since }: RecordOf<'CrmConversation'>,
  c: Pick<Reading, 'list'>,
  after = countedFrom(),
) {
  if (!is_waiting || !waiting_since) return
  if (waiting_since >= after) return waiting_since
  const written = await c.list('CrmMessage', {
    query: { conversation_id, authorship: 'CUSTOMER' },
    where: [{ field: 'created_date', texts: [after, ''], isRange: true }],
    sort: 'created_date',
    limit: MOST,
  })
  const unanswered = written.find(({ body }) => channel !== 'SMS' || !isOptOut(body))
  return unanswered && askedAt(unanswered)
}

/** When somebody has answered the customer of a record last otherwise, as by phone: that answers all that they had written by then. */
export async function findSpokenAnswer(record_id: string, c: Pick<Reading, 'list'>) {
  const query = { record_id, kind: 'RESPONSE_RECORDED', message_id: null } as const
  return (await c.list('CrmServiceEvent', { query, sort: '-created_date', limit: 1 }))[0]
}

/** Whoever has sent a form to open a ticket waits for its first answer, on whichever channel. */
async function findInquiry(id: string, c: Pick<Reading, 'list'>) {
  const [ticket] = await c.list('CrmRecord', { query: { id, kind: 'TICKET' } })
  if (!ticket?.inquiry_id) return
  const [answer] = await c.list('CrmServiceEvent', { query: { record_id: id, kind: 'RESPONSE_RECORDED' }, limit: 1 })
  return answer ? undefined : (ticket.asked_at ?? ticket.created_date)
}

async function findUnansweredEmail(record_id: string, c: Pick<Reading, 'list'>, after: string) {
  const mails = await findUnansweredEmails(await listEmailConnections(record_id, c), [record_id], c)
  return mails.find(({ created_date }) => created_date >= after)?.created_date
}

/** What people have written in some conversations by mail, and what colleagues have answered there, from here or in another mail program. */
async function readExchange(conversations: readonly MailConversation[], c: Pick<Reading, 'list'>) {
  const { written, answers: others, addressesOf } = await readConversations(conversations, c, MOST)
  if (!written.length) return { written, sent: [], others, addressesOf }
  const sent = await c.list('OutgoingEmail', {
    query: {
      threadId: conversations.map(({ thread_id }) => thread_id),
      state: ['ACCEPTED', 'PARTIAL'],
      is_automatic: null,
    },
    sort: '-created_date',
    projection: 'row',
    limit: MOST,
  })
  return { written, sent, others, addressesOf }
}

/** Whether a mail about a record has not come to whoever had written last in its conversation by then, or else to the customer. */
export async function hasMissedAsker(
  mail: RecordOf<'OutgoingEmail'>,
  record_id: string,
  { asSystem: c }: Pick<Reading, 'asSystem'>,
) {
  if (!findMissed(mail).length) return false
  const { threadId: thread_id = '', connectionId: connection_id, created_date } = mail
  const { written, addressesOf } = await readConversations([{ thread_id, connection_id }], c, MOST)
  const asked = written.find(each => each.created_date < created_date)
  if (asked) return hasMissed(mail, addressesOf(asked))
  const [record] = await c.list('CrmRecord', { query: { id: record_id } })
  const id = record ? await findProfileIds(record.customer_id, c) : []
  const profiles = id.length ? await c.list('CrmCustomer', { query: { id }, limit: id.length }) : []
  const keys = profiles.flatMap(({ contact_keys }) => contact_keys ?? [])
  return hasMissed(mail, keys)
}

/** The last answer in a conversation by mail, to whoever has written there, if they have written nothing since. */
export async function findMailedAnswer(conversation: MailConversation, c: Pick<Reading, 'get' | 'list'>) {
  const { written, sent, others, addressesOf } = await readExchange([conversation], c)
  const arrived = sent.filter(mail => written[0] && !hasMissed(mail, addressesOf(written[0])))
  const last = [...arrived, ...others].toSorted((one, other) => other.created_date.localeCompare(one.created_date))[0]
  if (!last || written.some(({ created_date }) => created_date > last.created_date)) return
  const author = 'parsed' in last ? (await c.get('MailboxConnection', last.connectionId)).address : last.created_by
  return { message_id: last.id, author, evidence: 'parsed' in last ? last.parsed.subject : last.subject }
}

/**
 * What people have written in some conversations by mail, which belong to these records, since a colleague has answered last: the oldest first. A
 * mail answers what had come when it was written, also if it has left later, but nobody whom it has not reached.
 */
export async function findUnansweredEmails(
  conversations: readonly MailConversation[],
  records: readonly string[],
  c: Pick<Reading, 'list'>,
) {
  const { written, sent, others, addressesOf } = await readExchange(conversations, c)
  if (!written.length) return []
  const spoken = await Promise.all(records.map(record_id => findSpokenAnswer(record_id, c)))
  const answers = [...others, ...spoken.flatMap(each => each ?? [])]
  const isAnswered = (mail: (typeof written)[number]) =>
    answers.some(({ created_date }) => created_date >= mail.created_date) ||
    sent.some(answer => answer.created_date >= mail.created_date && !hasMissed(answer, addressesOf(mail)))
  return written.filter(mail => !isAnswered(mail)).toReversed()
}
