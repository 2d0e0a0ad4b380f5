import { useNavigate } from 'react-router'
import { textIn } from '#client/inbox/shared/copy.ts'
import { changeInboxItemStatus } from '#client/inbox/shared/data.ts'
import { useShellContext } from '#client/shell/shared/ShellContext.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import type { RecordOf } from '#common/core/records.ts'
import { isInboxItemUnread } from '#common/inbox/status.ts'

/** Marks notifications as read, and says so if that fails. */
export const markAllInboxItemsRead = (ids: string[]) =>
  attempt(() => changeInboxItemStatus(ids, 'mark_all_read'), { failed: textIn()('Could not mark it as read') })

/** Leads to what a notification tells of, in whichever workspace that lies. */
export function useOpenInboxNotification() {
  const navigate = useNavigate()
  const shell = useShellContext()
  return async ({ id, status, url, source_workspace_id: workspace }: RecordOf<'InboxItem'>) => {
    if (isInboxItemUnread({ status })) void markAllInboxItemsRead([id])
    if (!url) return
    if (workspace && shell && workspace !== shell.workspace?.id) await shell.openWorkspace(workspace, url)
    else await navigate(url)
  }
}
