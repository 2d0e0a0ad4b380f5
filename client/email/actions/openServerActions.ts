import type { PlacedMail } from '#client/email/actions/data.ts'
import { createDialog } from '#client/ui/kit/createDialog.ts'
import type { RecordOf } from '#common/core/records.ts'

/** Asks before many mails go, and shows how far they are. */
export const openBulkServerActions = createDialog<{
  mails: readonly PlacedMail[]
  /** Of those that were chosen, so many lie there already. */
  matched: number
  folder: RecordOf<'MailFolder'>
}>(() => import('#client/email/actions/EmailBulkServerActions.tsx'))

/** Moves or copies mails into a folder that somebody chooses. */
export const openRemoteAction = createDialog<{
  connectionId: string
  mails: readonly PlacedMail[]
  /** The mail server has no single folder for what they wanted. */
  isFolderMissing?: boolean
}>(() => import('#client/email/actions/NativeEmailRemoteAction.tsx'))

/** Names a folder: a new one, or one that is there. */
export const openFolderName = createDialog<{ connectionId: string; folder?: RecordOf<'MailFolder'> }>(
  () => import('#client/email/actions/FolderNameDialog.tsx'),
)
