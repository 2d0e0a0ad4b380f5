import type { RecordOf } from '#common/core/records.ts'
import type { Changing } from '#server/core/feature.ts'
import { connectThread } from '#server/crm/messaging/mail/connections.ts'
import { threadIdOf } from '#server/email/shared/threadIdOf.ts'

/**
 * When a mailbox takes the place of one that was disconnected, as with a new address, customers go on answering what came from there: that stays
 * with the records to which it belonged.
 */
export async function followMailbox(mail: RecordOf<'RetrievedMessage'>, c: Changing) {
  const { connectionId, threadId: thread_id, created_date, parsed } = mail
  const messageId = [...(parsed.references ?? []), ...(parsed.inReplyTo ? [parsed.inReplyTo] : [])]
  if (!messageId.length) return
  const mailboxes = await c.list('MailboxConnection', { limit: 1000 })
  const own = mailboxes.find(({ id }) => id === connectionId)
  const left = mailboxes.flatMap(({ id, disconnectedAt }) => (disconnectedAt && id !== connectionId ? id : []))
  // What lay there before has come to the other one too.
  if (!left.length || !own || created_date < own.created_date) return
  const query = { connectionId: left, messageId }
  const answered = await c.list('OutgoingEmail', { query, projection: 'row', limit: messageId.length })
  const threads = [...left.map(id => threadIdOf(id, parsed)), ...answered.flatMap(({ threadId }) => threadId ?? [])]
  const known = await c.list('CrmEmailConnection', { query: { thread_id: threads }, limit: 100 })
  for (const record_id of new Set(known.map(each => each.record_id)))
    await connectThread({ record_id, connection_id: connectionId, thread_id }, c)
}
