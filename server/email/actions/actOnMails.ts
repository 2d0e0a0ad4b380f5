import type { FetchMessageObject, ImapFlow } from 'imapflow'
import type { MailOperation } from '#common/email/actions/functions.ts'
import type { OperatedCopy } from '#common/email/records.ts'
import { identityOf } from '#server/email/receiving/storeMails.ts'
import { emailRefusal } from '#server/email/shared/errors.ts'
import { inFolder } from '#server/email/shared/inFolder.ts'
import { searchMails } from '#server/email/shared/searchMails.ts'

type Uids = Pick<OperatedCopy, 'uidValidity' | 'uid'>

/** What is to be done with copies that lie in one folder. */
export interface Act extends Pick<MailOperation, 'kind' | 'seen'> {
  copies: readonly OperatedCopy[]
  /** The folder to which they go. */
  target?: string
  /** By which mails are known again there, for servers that do not say where they have put them. */
  identityOf: (copy: OperatedCopy) => string
  /** From now on something may have happened, whatever we hear. */
  begin: () => void
}

/** What the mail server says of a copy afterwards. */
export interface Observed {
  copy: OperatedCopy
  /** Whether it is as it should be now. */
  isDone: boolean
  /** It is no longer where it was. */
  hasLeft: boolean
  /** The copy itself, or the one in the other folder. */
  found?: FetchMessageObject & Uids
}

/** What the mail server says of mails. It may answer more than it was asked for, of which nothing is kept. */
export async function fetchAll(
  imap: ImapFlow,
  range: string,
  isWanted: (found: FetchMessageObject) => boolean,
  isNew = false,
) {
  const query = { uid: true, flags: true, ...(isNew && { headers: true, size: true }) }
  const found = new Map<number, FetchMessageObject>()
  for await (const each of imap.fetch(range, query, { uid: true })) if (isWanted(each)) found.set(each.uid, each)
  return [...found.values()]
}

/** What others have marked as deleted in the open folder. An old server can only let go of all that together, once something moves from there. */
async function findMarked(imap: ImapFlow, kind: Act['kind']) {
  const isBlunt = kind === 'MOVE_SOURCE' && !imap.capabilities.has('MOVE') && !imap.capabilities.has('UIDPLUS')
  return isBlunt ? searchMails(imap, { deleted: true }) : []
}

/** Moves or copies what lies in the open folder. Most servers answer which number each has got in the other one. */
async function bring(imap: ImapFlow, kind: Act['kind'], range: string, target: string, others: number[]) {
  const byUid = { uid: true }
  if (kind === 'COPY_SOURCE') return imap.messageCopy(range, target, byUid)
  if (others.length) await imap.messageFlagsRemove(others, ['\\Deleted'], byUid)
  try {
    return await imap.messageMove(range, target, byUid)
  } finally {
    if (others.length) await imap.messageFlagsAdd(others, ['\\Deleted'], byUid)
  }
}

/** Does something with copies of one folder, and then looks what has become of them. Nothing is done again. */
export async function actOnMails(imap: ImapFlow, act: Act): Promise<Observed[]> {
  const { kind, seen, copies, target, begin } = act
  const [{ path, uidValidity }] = copies as [OperatedCopy]
  const uids = copies.map(({ uid }) => uid)
  const range = uids.join()
  const before = target ? await imap.status(target, { uidNext: true }) : false

  const { answer, left } = await inFolder(imap, path, async now => {
    if (now !== uidValidity) throw emailRefusal('EMAIL_MESSAGE_MOVED') // the folder was counted anew
    const marked = await findMarked(imap, kind)
    begin()
    const answer = target
      ? await bring(imap, kind, range, target, marked)
      : await imap[seen ? 'messageFlagsAdd' : 'messageFlagsRemove'](range, ['\\Seen'], { uid: true })
    return {
      answer,
      left: new Map(
        (await fetchAll(imap, range, ({ uid }) => uids.includes(uid))).map(each => [
          each.uid,
          { ...each, uidValidity },
        ]),
      ),
    }
  })
  if (!target)
    return copies.map(copy => {
      const found = left.get(copy.uid)
      return { copy, isDone: !!found?.flags?.has('\\Seen') === !!seen && !!found, hasLeft: !found, found }
    })

  const uidMap = typeof answer === 'object' && answer.uidMap?.size ? answer.uidMap : undefined
  const isCopyOf = (found: FetchMessageObject, copy: OperatedCopy) =>
    uidMap ? found.uid === uidMap.get(copy.uid) : identityOf(found) === act.identityOf(copy)
  const arriving = uidMap ? uids.flatMap(uid => uidMap.get(uid) ?? []).join() : `${(before && before.uidNext) || 1}:*`
  const arrived = await inFolder(imap, target, async uidValidity =>
    (await fetchAll(imap, arriving, found => copies.some(copy => isCopyOf(found, copy)), !uidMap)).map(each => ({
      ...each,
      uidValidity,
    })),
  )
  // Where folders are labels, as at Google, a mail never leaves the folder with all mails.
  const mayStay = kind === 'COPY_SOURCE' || imap.capabilities.has('X-GM-EXT-1')
  return copies.map(copy => {
    const found = arrived.find(each => isCopyOf(each, copy))
    const hasLeft = !left.has(copy.uid)
    return { copy, isDone: !!found && (mayStay || hasLeft), hasLeft, found }
  })
}
