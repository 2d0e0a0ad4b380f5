import { statesOf } from '#common/crm/messaging/conversations/records.ts'
import type { Changing } from '#server/core/feature.ts'
import { settleForAll } from '#server/inbox/shared/settleForAll.ts'

/** That something written there was not sent. */
export const newsOfLoss = (conversation: string) => `CrmMessage lost ${conversation}`

/** What was lost there has left after all or is sent again: that is no news any more, unless something else was lost, too. */
export async function settleLoss(conversation_id: string, c: Changing) {
  const query = { conversation_id, state: statesOf('LOST'), is_repeated: null }
  const lost = await c.asSystem.list('CrmMessage', { query, limit: 1 })
  if (!lost.length) await settleForAll(c, [newsOfLoss(conversation_id)])
}
