import type { News } from '#common/inbox/badges.ts'
import type { Reading } from '#server/core/feature.ts'

/** More than that no badge says. */
const mostItems = 200

/** All that is new for the caller, wherever they are. */
export async function readNews(c: Reading): Promise<News> {
  const unread = await c.list('InboxItem', { query: { status: 'UNREAD' }, limit: mostItems, projection: 'source' })
  return {
    inbox: Object.fromEntries(unread.map(({ id, source_workspace_id = null }) => [id, source_workspace_id])),
    conversations: {},
  }
}
