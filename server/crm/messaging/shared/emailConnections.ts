import { MOST_EMAIL_CONNECTIONS } from '#common/crm/messaging/mail/records.ts'
import type { Changing, Reading } from '#server/core/feature.ts'

/** Which mail conversations belong to these records, as far as the caller reads the mailboxes. */
export const listEmailConnections = (record_id: string | string[], c: Pick<Reading, 'list'>) =>
  c.list('CrmEmailConnection', { query: { record_id }, limit: MOST_EMAIL_CONNECTIONS })

/** What a merged ticket brings along names it, and leaves with it. */
export type Origin = { merged_from?: string }

/** The mail of one record belongs also to what is made of it. */
export async function copyEmailConnections(from: string, record_id: string, c: Changing, origin: Origin = {}) {
  const known = new Set((await listEmailConnections(record_id, c.asSystem)).map(({ thread_id }) => thread_id))
  for (const { connection_id, thread_id } of await listEmailConnections(from, c.asSystem))
    if (!known.has(thread_id))
      await c.asSystem.create('CrmEmailConnection', { record_id, connection_id, thread_id, ...origin })
}
