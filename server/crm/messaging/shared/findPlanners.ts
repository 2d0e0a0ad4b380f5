import type { Reading } from '#server/core/feature.ts'
import { listEmailConnections } from '#server/crm/messaging/shared/emailConnections.ts'

/** More nobody plans at once. */
const MOST = 100

/** Who has planned an answer about a record, wherever that leaves. */
export async function findPlannersOf(record_id: string, c: Pick<Reading, 'asSystem'>) {
  const [conversations, mails] = [
    await c.asSystem.list('CrmConversation', { query: { record_id }, limit: MOST }),
    await listEmailConnections(record_id, c.asSystem),
  ]
  return findPlanners(
    { conversation_id: conversations.map(({ id }) => id), threadId: mails.map(({ thread_id }) => thread_id) },
    c,
  )
}

/** Who has planned an answer in one of these conversations, by chat or by mail, that has not left yet. */
export async function findPlanners(
  { conversation_id, threadId }: { conversation_id: string[]; threadId: string[] },
  { asSystem }: Pick<Reading, 'asSystem'>,
) {
  const messages = conversation_id.length
    ? await asSystem.list('CrmMessage', {
        query: { conversation_id, state: 'QUEUED', authorship: 'STAFF', is_automatic: null },
        limit: MOST,
      })
    : []
  const emails = threadId.length
    ? await asSystem.list('OutgoingEmail', { query: { threadId, state: 'QUEUED' }, projection: 'row', limit: MOST })
    : []
  const planned = [
    ...messages.filter(({ not_before }) => not_before),
    ...emails.filter(({ delivery, is_automatic }) => delivery.mode === 'SCHEDULED' && !is_automatic),
  ]
  return [...new Set(planned.map(({ created_by }) => created_by))]
}
