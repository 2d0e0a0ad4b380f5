import { hasReachedNobody } from '#common/email/outgoing/hasReachedNobody.ts'
import type { Reading } from '#server/core/feature.ts'
import { listEmailConnections } from '#server/crm/messaging/shared/emailConnections.ts'
import { listCustomerEmails } from '#server/crm/messaging/shared/listCustomerEmails.ts'

/** So far it looks back. */
const MOST = 20

/**
 * Since when the customer of a record waits for an answer to what they have written by mail, if they do. A mail answers what had come when it was
 * written, also if it has left later, and nothing if it has reached nobody.
 */
export async function findUnansweredEmail(record_id: string, { asSystem: c }: Pick<Reading, 'asSystem'>) {
  const written = await listCustomerEmails(record_id, c, MOST)
  if (!written.length) return
  const threadId = (await listEmailConnections(record_id, c)).map(({ thread_id }) => thread_id)
  const newest = { sort: '-created_date', limit: MOST } as const
  const [mails, responses] = await Promise.all([
    c.list('OutgoingEmail', {
      ...newest,
      query: { threadId, state: ['ACCEPTED', 'PARTIAL'], is_automatic: null },
      projection: 'row',
    }),
    c.list('CrmServiceEvent', { ...newest, query: { record_id, kind: 'RESPONSE_RECORDED' } }),
  ])
  const answers = [
    ...mails.filter(mail => !hasReachedNobody(mail)),
    ...responses.filter(({ message_id }) => !mails.some(({ id }) => id === message_id)),
  ]
  return written.findLast(({ at }) => answers.every(({ created_date }) => created_date < at))?.at
}
