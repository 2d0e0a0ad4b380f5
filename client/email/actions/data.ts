import { optimisticEntityUpdate } from '#client/core/data/optimisticChanges.ts'
import { recordStore } from '#client/core/data/records.ts'
import { callable } from '#client/core/data/serverFunctions.ts'
import { asRequest } from '#client/core/requests/asRequest.ts'
import { languageStore } from '#client/core/text/languageStore.ts'
import { describeEmailError } from '#client/email/shared/describeEmailError.ts'
import type { ServerActionRequest } from '#client/email/shared/list/serverActions.ts'
import { groupBy } from '#common/core/groupBy.ts'
import type { RecordOf } from '#common/core/records.ts'
import * as functions from '#common/email/actions/functions.ts'
import type { MailOperation, OperationResult } from '#common/email/actions/functions.ts'
import { placedAt } from '#common/email/locations.ts'
import { MAILS_AT_ONCE } from '#common/email/mailbox/records.ts'
import * as receiving from '#common/email/receiving/functions.ts'

const server = callable(functions)
export const { checkRemoteOperation, operateRemoteFolder } = server
export const { fetchMail: lookAtFolder } = callable(receiving)

const operateOnce = asRequest('MAILBOX_OPERATION', server.operateRemoteMail, ({ connection_id }) => ({
  subject: connection_id,
}))

type Mail = RecordOf<'RetrievedMessage'>
type Folder = Pick<RecordOf<'MailFolder'>, 'id' | 'path'>

/** A mail where somebody sees it. */
export interface PlacedMail {
  mail: Mail
  folderId: string
}

/** What is to become of mails on their server. */
export type MailWish = { seen: boolean; isAutomatic?: boolean } | { folder: Folder; isCopy?: boolean }

/** The mails that a request names, as far as this page knows them. */
export const findPlaced = ({ items }: Pick<ServerActionRequest, 'items'>) =>
  items.flatMap(({ sourceId, location: { kind, id } }): PlacedMail | [] => {
    const mail = recordStore.find('RetrievedMessage', sourceId) as Mail | undefined
    const copy = mail?.locations.find(each => each.kind === kind && each.id === id) ?? mail?.locations[0]
    return mail && copy ? { mail, folderId: copy.folderId } : []
  })

/** Where a mail will be as soon as the mail server has done it. */
function expect({ mail: { locations }, folderId }: PlacedMail, wish: MailWish) {
  if ('seen' in wish)
    return placedAt(locations.map(each => (each.folderId === folderId ? { ...each, seen: wish.seen } : each)))
  const { id, path } = wish.folder
  const moving = locations.filter(each => each.folderId === folderId)
  const others = locations.filter(each => each.folderId !== id && (wish.isCopy || each.folderId !== folderId))
  return placedAt([...others, ...moving.map(each => ({ ...each, folderId: id, path }))])
}

/** Refuses what the mail server has not confirmed, in the person's words. */
export function requireDone<Result extends OperationResult>(result: Result) {
  if (result.outcome === 'ACKNOWLEDGED') return result
  const { language } = languageStore.getSnapshot()
  throw new Error(describeEmailError(result.code ?? 'EMAIL_ACTION_UNKNOWN', language))
}

/**
 * Does the same to mails of one mailbox, for all who share it. All lists show it at once, and what the mail server refuses comes
 * back. With `from`, the mails lie there by now, and go back to where they were.
 */
export async function changeOnServer(mails: readonly PlacedMail[], wish: MailWish, from?: Folder) {
  for (let at = 0; at < mails.length; at += MAILS_AT_ONCE)
    await changeSome(mails.slice(at, at + MAILS_AT_ONCE), wish, from)
}

async function changeSome(mails: readonly PlacedMail[], wish: MailWish, from?: Folder) {
  const asked: MailOperation = {
    connection_id: mails[0]!.mail.connectionId,
    mails: mails.map(({ mail, folderId }) => ({ source_id: mail.id, folder_id: from?.id ?? folderId })),
    ...('seen' in wish
      ? { kind: 'SET_SEEN', seen: wish.seen, is_automatic: wish.isAutomatic }
      : { kind: wish.isCopy ? 'COPY_SOURCE' : 'MOVE_SOURCE', folder_id: wish.folder.id }),
  }
  // Of what happens by itself nobody should have to confirm anything. It does no harm twice.
  const answer = (asked.is_automatic ? server.operateRemoteMail(asked) : operateOnce(asked)).then(requireDone)
  const changes = mails.map(placed =>
    optimisticEntityUpdate('RetrievedMessage', placed.mail.id, from ? placed.mail : expect(placed, wish), async () =>
      (await answer).mails.find(({ id }) => id === placed.mail.id)!,
    ),
  )
  const failed = (await Promise.allSettled([answer, ...changes])).find(({ status }) => status === 'rejected')
  if (failed) throw (failed as PromiseRejectedResult).reason
}

/** Puts mails back to where each was. */
export async function moveBack(mails: readonly PlacedMail[], from: Folder) {
  for (const [id, own] of groupBy(mails, ({ folderId }) => folderId)) {
    const { path } = own[0]!.mail.locations.find(({ folderId }) => folderId === id)!
    await changeOnServer(own, { folder: { id, path } }, from)
  }
}
