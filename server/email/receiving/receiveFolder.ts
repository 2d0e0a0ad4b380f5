import type { ImapFlow, SearchObject } from 'imapflow'
import { placedAt } from '#common/email/locations.ts'
import type { FolderCursor, MessageLocation } from '#common/email/records.ts'
import type { Changing } from '#server/core/feature.ts'
import type { Settings } from '#server/core/settings.ts'
import { findCopies } from '#server/email/receiving/queries.ts'
import { flagsOf, type Folder, recordsIn, startCursor, storeMails } from '#server/email/receiving/storeMails.ts'
import { within } from '#server/email/shared/within.ts'

type Flags = ReturnType<typeof flagsOf>
interface Around {
  change: <Result>(work: (c: Changing) => Result | Promise<Result>) => Promise<Result>
  settings: Settings
  whose: string
}
const CHANGED_TOGETHER = 100
/** What comes at once beyond this has time, as when somebody moves a whole archive. */
const MOST_NEW = 200

/** Receives what has changed in a folder since `cursor`: new mails, others that were read or have gone. The folder is open. */
export async function receiveFolder(around: Around, imap: ImapFlow, folder: Folder, cursor: FolderCursor) {
  const now = startCursor(imap.mailbox as Exclude<ImapFlow['mailbox'], false>)
  const isNew = now.next > cursor.next
  if (!isNew && now.exists === cursor.exists && now.modseq && now.modseq === cursor.modseq) return cursor

  const limits = { seconds: 300, megabytes: 100 }
  const search = (query: SearchObject) => within(imap, limits, () => imap.search(query, { uid: true }))
  const found = (isNew && (await search({ uid: `${cursor.next}:*` }))) || []
  const added = found
    .filter(uid => uid >= cursor.next)
    .toSorted((one, other) => one - other)
    .slice(0, MOST_NEW)
  await storeMails(around, imap, folder, added)
  const next = added.length === MOST_NEW ? added.at(-1)! + 1 : now.next

  const changed = new Map<number, Flags>()
  const since = cursor.modseq && now.modseq ? { changedSince: BigInt(cursor.modseq) } : undefined
  if (now.exists)
    await within(imap, limits, async () => {
      for await (const { uid, flags } of imap.fetch('1:*', { uid: true, flags: true }, { uid: true, ...since }))
        if (uid < cursor.next) changed.set(uid, flagsOf(flags))
    })
  const isMissing = now.exists < cursor.exists + added.length
  if (changed.size || isMissing || !since) {
    const copies = await around.change(({ queries }) => findCopies(queries, folder.connectionId, folder.id))
    const left = since && isMissing ? new Set((await search({ all: true })) || []) : changed
    const isThere = (uid: number) => uid >= cursor.next || !(isMissing || !since) || left.has(uid)
    const own = copies.filter(({ uidValidity }) => uidValidity === folder.uidValidity)
    const gone = own.filter(({ uid }) => !isThere(uid))
    const others = own.filter(({ uid, isUnread }) => {
      const flags = changed.get(uid)
      return flags && (since || flags.seen === isUnread)
    })
    await changeCopies(around, folder, [
      ...gone.map(({ id, uid }) => ({ id, uid, flags: undefined })),
      ...others.map(({ id, uid }) => ({ id, uid, flags: changed.get(uid) })),
    ])
  }
  return { ...now, low: cursor.low, next }
}

/** Notes what the mail server says of copies now: other flags, or that they are gone. */
async function changeCopies(
  { change }: Around,
  folder: Folder,
  copies: { id: string; uid: number; flags: Flags | undefined }[],
) {
  const isIt = (location: MessageLocation, uid: number) =>
    location.folderId === folder.id && location.uidValidity === folder.uidValidity && location.uid === uid
  for (let at = 0; at < copies.length; at += CHANGED_TOGETHER)
    await change(async c => {
      for (const { id, uid, flags } of copies.slice(at, at + CHANGED_TOGETHER))
        await recordsIn(c, folder).update('RetrievedMessage', id, ({ locations }) => {
          const next = locations.flatMap(location => {
            if (!isIt(location, uid)) return location
            if (!flags) return []
            const isOther = Object.entries(flags).some(([name, value]) => location[name as keyof Flags] !== value)
            return isOther ? { ...location, ...flags, observationRevision: location.observationRevision + 1 } : location
          })
          const isSame =
            next.length === locations.length && next.every((location, index) => location === locations[index])
          return isSame ? {} : placedAt(next)
        })
    })
}

/** The mails of a folder that is open which are older than all that is received of it, the newest first. */
export async function findOldMails(imap: ImapFlow, since: string | null | undefined, { low }: FolderCursor) {
  if (low <= 1) return []
  const query = { uid: `1:${low - 1}`, ...(since && { since: new Date(since) }) }
  const found = (await within(imap, { seconds: 300, megabytes: 100 }, () => imap.search(query, { uid: true }))) || []
  return found.filter(uid => uid < low).toSorted((one, other) => other - one)
}
