import type { RecordOf } from '#common/core/records.ts'
import { isPortalShare, type PortalShare } from '#common/crm/messaging/conversations/records.ts'
import { notFound } from '#server/core/errors.ts'

/** A conversation on another channel has nothing that a customer could follow on their page. */
export function shareOf(conversation: RecordOf<'CrmConversation'>): PortalShare {
  if (!isPortalShare(conversation)) throw notFound()
  return conversation
}
