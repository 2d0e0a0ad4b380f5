import type { ImapFlow } from 'imapflow'
import type { InputOf } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type * as functions from '#common/email/copies/functions.ts'
import type { SubmittedLocation } from '#common/email/records.ts'
import type { Changing } from '#server/core/feature.ts'
import type { Settings } from '#server/core/settings.ts'
import { copiesAt, copyOf, readOriginal } from '#server/email/copies/copiesOf.ts'
import { findOriginal } from '#server/email/copies/findOriginal.ts'
import { observeFolders } from '#server/email/receiving/folders.ts'
import { emailCodeOf } from '#server/email/shared/errors.ts'
import { withMailbox } from '#server/email/shared/withMailbox.ts'

type Folder = RecordOf<'MailFolder'>

/** Folders that another program has renamed are known by the number with which the mail server began to count in them. */
async function countedAs(imap: ImapFlow, folders: Folder[], number: string) {
  const found: Folder[] = []
  for (const folder of folders.filter(({ selectable }) => selectable)) {
    const status = await imap.status(folder.path, { uidValidity: true }).catch(() => false as const)
    if (status && String(status.uidValidity) === number) found.push(folder)
  }
  return found
}

export async function checkSubmittedLocation(
  { outgoing_id, location_id }: InputOf<typeof functions.checkSubmittedLocation>,
  c: Changing,
  settings: Settings,
): Promise<{ location: SubmittedLocation | null }> {
  const email = await c.get('OutgoingEmail', outgoing_id)
  const { connectionId, messageId } = email
  const copy = copyOf(email, location_id)
  const raw = await readOriginal(settings, email)
  const place = { workspace: c.caller.workspace, connectionId }
  const find = async (imap: ImapFlow, { revision }: RecordOf<'MailboxConnection'>) => {
    const folders = await observeFolders(c, imap, place, revision)
    const look = async (folder: Folder) => {
      const found = await findOriginal(imap, folder.path, { ...copy, raw, messageId })
      if (found)
        return {
          ...copy,
          folderId: folder.id,
          path: folder.path,
          uid: found.uid,
          uidValidity: found.uidValidity,
          presence: 'PRESENT',
          seen: !!found.flags?.has('\\Seen'),
          connectionRevision: revision,
        } satisfies SubmittedLocation
    }
    const own = folders.find(({ id }) => id === copy.folderId)
    const there = own && (await look(own))
    if (there) return there
    for (const folder of await countedAs(imap, folders, copy.uidValidity)) {
      const found = folder !== own && (await look(folder))
      if (found) return found
    }
  }
  const search = () => withMailbox(c, settings, place, find)
  // A mail server hangs up when the folder that was open is gone. The next connection knows its new name.
  const location = await search().catch((error: unknown) => {
    if (emailCodeOf(error) !== 'EMAIL_UNAVAILABLE') throw error
    return search()
  })
  await c.change(c =>
    c.asSystem.update('OutgoingEmail', outgoing_id, ({ copies = [] }) =>
      copiesAt(copies.flatMap(each => (each.id === location_id ? (location ?? []) : each))),
    ),
  )
  return { location: location ?? null }
}
