import type { ImapFlow, SearchObject } from 'imapflow'
import { emailRefusal } from '#server/email/shared/errors.ts'

/** The numbers of what is found in the folder that is open. A mail server that has no time refuses to look: that does not mean that there is nothing. */
export async function searchMails(imap: ImapFlow, query: SearchObject) {
  // Not every server takes a range there.
  if (imap.mailbox && !imap.mailbox.exists) return []
  const found = await imap.search(query, { uid: true })
  if (!found) throw emailRefusal('EMAIL_UNAVAILABLE')
  return found
}
