import type { FetchMessageObject, ImapFlow } from 'imapflow'
import type { SubmittedLocation } from '#common/email/records.ts'
import { inFolder } from '#server/email/shared/inFolder.ts'
import { searchMails } from '#server/email/shared/searchMails.ts'

/** So much of a long mail is read again. Its size is compared too. */
const MOST_COMPARED = 8 * 2 ** 20
/** So many mails that call themselves the same are looked at. */
const MOST_LIKE_IT = 20

interface Wanted extends Partial<Pick<SubmittedLocation, 'uidValidity' | 'uid'>> {
  /** The exact message, as it was sent. */
  raw: Buffer
  messageId?: string | null
}

/** The copy of a sent mail in a folder, if it has the very bytes that were sent. */
export const findOriginal = (imap: ImapFlow, path: string, { raw, messageId, uidValidity, uid }: Wanted) =>
  inFolder(imap, path, async now => {
    async function look(uid: number): Promise<(FetchMessageObject & { uidValidity: string }) | undefined> {
      const query = { uid: true, flags: true, size: true, source: { maxLength: MOST_COMPARED } }
      const found = await imap.fetchOne(String(uid), query, { uid: true })
      const isSame = found && found.size === raw.length && found.source?.equals(raw.subarray(0, MOST_COMPARED))
      return isSame ? { ...found, uidValidity: now } : undefined
    }
    const known = uid && now === uidValidity ? await look(uid) : undefined
    if (known || !messageId) return known
    // Some servers do not say where they have put it, and some count a folder anew.
    const alike = await searchMails(imap, { header: { 'message-id': messageId } })
    for (const other of alike.slice(-MOST_LIKE_IT)) {
      const found = await look(other)
      if (found) return found
    }
  })
