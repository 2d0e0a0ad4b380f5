import type { RecordOf } from '#common/core/records.ts'
import type { Changing } from '#server/core/feature.ts'
import { job } from '#server/core/jobs/jobs.ts'

/** Conversations that belong to no record are shown for as long as their connection says. Nothing is deleted. */
export const hideOldChats = job('hideOldChats', { everyMinutes: 60 })

const DAY_MS = 24 * 3_600_000
/** So many of one connection at a time: the others follow an hour later. */
const MOST = 1000

export async function hideOldOf({ id: channel_id, visibility_days }: RecordOf<'CrmChannel'>, c: Changing) {
  const limit = new Date(Date.now() - visibility_days * DAY_MS).toISOString()
  const find = (is_hidden: true | null, texts: [string, string]) =>
    c.list('CrmConversation', {
      query: { channel_id, record_id: null, is_hidden },
      where: [{ field: 'last_at', texts, isRange: true }],
      limit: MOST,
    })
  for (const { id } of await find(null, ['', limit])) await c.update('CrmConversation', id, { is_hidden: true })
  // Somebody may want to see more again.
  for (const { id } of await find(true, [limit, ''])) await c.update('CrmConversation', id, { is_hidden: null })
}
