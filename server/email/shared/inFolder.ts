import type { ImapFlow } from 'imapflow'
import { emailRefusal } from '#server/email/shared/errors.ts'

/** Opens a folder of a mail server for as long as something is done in it. */
export async function inFolder<Result>(
  imap: ImapFlow,
  path: string,
  work: (uidValidity: string) => Promise<Result>,
  options?: { readOnly: boolean },
) {
  const isOpen = !!imap.mailbox && imap.mailbox.path === path
  const refuse = (error: unknown) => {
    throw Object(error).mailboxMissing ? emailRefusal('EMAIL_FOLDER_GONE') : error
  }
  const lock = await imap.getMailboxLock(path, options).catch(refuse)
  try {
    // One that stays open may have another name by now, and we would only know what was in it when it was opened.
    if (isOpen) await imap.mailboxOpen(path, options).catch(refuse)
    return await work(String(imap.mailbox && imap.mailbox.uidValidity))
  } finally {
    lock.release()
  }
}
