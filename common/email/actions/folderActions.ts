import type { RecordOf } from '#common/core/records.ts'
import type { SpecialUse } from '#common/email/records.ts'

/** Each leads to the one folder that the mail server keeps for this. */
export const FOLDER_ACTION_SPECIAL_USE = {
  ARCHIVE: 'ARCHIVE',
  TRASH: 'TRASH',
  SPAM: 'JUNK',
  INBOX: 'INBOX',
} as const satisfies Record<string, SpecialUse>
export type MessageFolderAction = keyof typeof FOLDER_ACTION_SPECIAL_USE

type Folder = Pick<
  RecordOf<'MailFolder'>,
  | 'id'
  | 'path'
  | 'selectable'
  | 'specialUse'
  | 'flags'
  | 'remotePathRetired'
  | 'remoteReviewRequired'
  | 'remoteOperationPending'
>

/** Whether one of the flags of a folder says that it is for this. They come in any letters. */
export const hasFlagFor = (flags: readonly string[] | undefined, use: SpecialUse) =>
  !!flags?.some(flag => flag.toUpperCase() === `\\${use}`)

/** Whether mails can be put there now. */
export const takesMail = (folder: Folder) =>
  folder.selectable && !folder.remotePathRetired && !folder.remoteReviewRequired && !folder.remoteOperationPending

/** Where a mail goes, unless there is no such folder, or nobody can tell which of several is meant. */
export function folderActionDestination<Found extends Folder>(folders: readonly Found[], action: MessageFolderAction) {
  const use = FOLDER_ACTION_SPECIAL_USE[action]
  const found = folders.filter(
    folder => takesMail(folder) && (folder.specialUse === use || hasFlagFor(folder.flags, use)),
  )
  return found.length === 1 ? found[0] : undefined
}
