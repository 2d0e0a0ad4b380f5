import { createDialog } from '#client/ui/kit/createDialog.ts'
import type { RecordOf } from '#common/core/records.ts'

/** Which folders of a mailbox are received. For `onSaved` see `openReceiveSettings`. */
export const openReceivingFolders = createDialog<{ mailbox: RecordOf<'MailboxConnection'>; onSaved?: () => void }>(
  () => import('#client/email/setup/ReceivingFoldersDialog.tsx'),
)
