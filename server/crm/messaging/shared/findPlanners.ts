import type { Reading } from '#server/core/feature.ts'

/** More nobody plans at once. */
const MOST = 100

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
