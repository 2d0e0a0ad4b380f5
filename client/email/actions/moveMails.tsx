import { textIn } from '#client/email/actions/copy.ts'
import { changeOnServer, moveBack, type PlacedMail } from '#client/email/actions/data.ts'
import { nameOfFolder } from '#client/email/actions/nameOfFolder.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { ToastAction } from '#client/ui/feedback/ToastAction.tsx'
import type { RecordOf } from '#common/core/records.ts'

type Folder = Pick<RecordOf<'MailFolder'>, 'id' | 'path' | 'name'>

/** Says where mails have gone, with the way back. */
export const movedNotice = (mails: readonly PlacedMail[], folder: Folder) => ({
  title: textIn()('Moved to {0}', nameOfFolder(folder)),
  action: (
    <ToastAction
      onClick={() => void attempt(() => moveBack(mails, folder), { failed: textIn()('This could not be undone.') })}
    >
      {textIn()('Undo')}
    </ToastAction>
  ),
})

/** Moves mails at once. One press brings them back. */
export const moveMails = (mails: readonly PlacedMail[], folder: Folder) =>
  attempt(() => changeOnServer(mails, { folder }), {
    failed: textIn()('The mail server did not change this'),
    done: movedNotice(mails, folder),
  })
