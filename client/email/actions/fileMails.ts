import type { PlacedMail } from '#client/email/actions/data.ts'
import { moveMails } from '#client/email/actions/moveMails.tsx'
import { openBulkServerActions } from '#client/email/actions/openServerActions.ts'
import type { RecordOf } from '#common/core/records.ts'

/** So many go without a question. More are not overlooked as quickly, and others miss them too. */
const MOST_AT_ONCE = 10

/** Puts mails into a folder, unless they lie there already. */
export function fileMails(mails: readonly PlacedMail[], folder: RecordOf<'MailFolder'>) {
  const others = mails.filter(({ folderId }) => folderId !== folder.id)
  if (others.length > MOST_AT_ONCE)
    openBulkServerActions({ mails: others, matched: mails.length - others.length, folder })
  else if (others.length) void moveMails(others, folder)
}
