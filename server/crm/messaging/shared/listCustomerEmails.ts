import { sameAddress } from '#common/email/compose/parseRecipients.ts'
import type { Reading } from '#server/core/feature.ts'
import { listEmailConnections } from '#server/crm/messaging/shared/emailConnections.ts'

/** What customers have written about a record by mail, the newest first, as far as the caller reads the mailboxes. */
export async function listCustomerEmails(record_id: string, c: Pick<Reading, 'list'>, limit = 20) {
  const connections = await listEmailConnections(record_id, c)
  if (!connections.length) return []
  const mailboxes = await c.list('MailboxConnection', {
    query: { id: connections.map(({ connection_id }) => connection_id) },
    limit: connections.length,
  })
  const mails = await c.list('RetrievedMessage', {
    query: { threadId: connections.map(({ thread_id }) => thread_id) },
    sort: '-created_date',
    projection: 'row',
    limit: limit * 2,
  })
  return mails
    .filter(
      ({ parsed: { from, isAutomatic } }) =>
        !isAutomatic && !from.some(({ address }) => mailboxes.some(own => sameAddress(own.address, address))),
    )
    .slice(0, limit)
    .map(({ id, created_date: at, parsed: { from, subject, text } }) => ({
      id,
      at,
      subject,
      text,
      from: from[0]?.name || from[0]?.address || '',
    }))
}
