import { useEffect } from 'react'
import { followChannel } from '#client/core/live/followChannel.ts'
import type { RecordOf } from '#common/core/records.ts'

/** Has the server listen for new mail in a mailbox for as long as it is open here. What comes are records, as everywhere. */
export function useMailboxWatch({
  id,
  workspace_id: workspaceId,
  disconnectedAt,
}: Pick<RecordOf<'MailboxConnection'>, 'id' | 'workspace_id' | 'disconnectedAt'>) {
  useEffect(() => {
    if (disconnectedAt) return
    return followChannel('/mail', {
      enter: 'mailbox:watch',
      about: { connection_id: id, workspaceId },
      event: 'mailbox:said',
      onEvent: () => {},
      onEnter: () => {},
    })
  }, [id, workspaceId, disconnectedAt])
}
