import type { Changing, Followed } from '#server/core/feature.ts'
import { systemOf } from '#server/core/reach/callers.ts'
import { findProfileIds } from '#server/crm/customers/shared/findProfiles.ts'
import { renewStanding } from '#server/crm/messaging/conversations/followMessages.ts'

const MOST = 1000

/** Whoever was archived waits for no answer in chats without a ticket, for none would reach them, until they are taken back. */
export async function followArchived(changes: Followed<'CrmCustomer'>[], system: Changing) {
  for (const { id, action, changed, workspaceId } of changes) {
    if (action !== 'updated' || !changed.archived_at) continue
    const c = system.as(systemOf(workspaceId))
    const query = { customer_id: await findProfileIds(id, c.asSystem), record_id: null }
    for (const chat of await c.asSystem.list('CrmConversation', { query, limit: MOST })) await renewStanding(chat.id, c)
  }
}
