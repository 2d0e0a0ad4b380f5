import type { ImapFlow } from 'imapflow'
import type { InputOf } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type * as functions from '#common/email/actions/functions.ts'
import type { OperationResult } from '#common/email/actions/functions.ts'
import type { Changing } from '#server/core/feature.ts'
import type { Settings } from '#server/core/settings.ts'
import { folderExists, folderFixed, folderNameRefused } from '#server/email/actions/errors.ts'
import { observeFolders } from '#server/email/receiving/folders.ts'
import { renameFolder } from '#server/email/receiving/renameFolder.ts'
import { recordsIn } from '#server/email/receiving/storeMails.ts'
import { emailRefusal } from '#server/email/shared/errors.ts'
import { listFolders } from '#server/email/shared/listFolders.ts'
import { tryOperation } from '#server/email/shared/tryOperation.ts'
import { type MailboxPlace, withMailbox } from '#server/email/shared/withMailbox.ts'

type Operation = RecordOf<'MailboxOperation'>

/** A mailbox has no more, also if somebody makes them by the hundred. */
const MOST_FOLDERS = 1000

/** Where the folder will be: a new one stands beside the others, and one with another name stays where it is. */
async function begin(
  { folder_id, name }: InputOf<typeof functions.operateRemoteFolder>,
  c: Changing,
  place: MailboxPlace,
) {
  const { connectionId } = place
  const folders = await recordsIn(c, place).list('MailFolder', {
    query: { connectionId, remotePathRetired: false },
    limit: MOST_FOLDERS,
  })
  const folder = folders.find(({ id }) => id === folder_id)
  if (folder_id && !folder) throw emailRefusal('EMAIL_FOLDER_GONE')
  if (folder?.specialUse) throw folderFixed()
  const delimiter = folder?.delimiter ?? folders.find(each => each.delimiter)?.delimiter ?? '/'
  const refused = [delimiter, '*', '%'].find(sign => name.includes(sign))
  if (refused) throw folderNameRefused(refused)
  const path = folder ? folder.path.slice(0, folder.path.length - folder.name.length) + name : name
  if (folders.some(each => each.path.toLowerCase() === path.toLowerCase() && each !== folder)) throw folderExists(name)
  if (!folder && folders.length >= MOST_FOLDERS) throw emailRefusal('EMAIL_ACTION_REFUSED')
  return c.asSystem.create('MailboxOperation', {
    connectionId,
    kind: folder ? 'RENAME_FOLDER' : 'CREATE_FOLDER',
    outcome: 'PENDING',
    path,
    formerPath: folder?.path,
  })
}

/** Looks whether the mail server has the folder by now, and keeps that. Mails, and what is received, stay with a folder. */
export async function keepFolder(
  c: Pick<Changing, 'change'>,
  imap: ImapFlow,
  place: MailboxPlace,
  { kind, path, formerPath }: Operation,
  connectionRevision: number,
) {
  const paths = new Set((await listFolders(imap)).map(each => each.path))
  const isDone = paths.has(path!) && !(formerPath && paths.has(formerPath))
  if (!isDone) return
  await c.change(async c => {
    if (kind !== 'CREATE_FOLDER') return renameFolder(c, place, formerPath!, path!)
    await recordsIn(c, place).update(
      'MailboxConnection',
      place.connectionId,
      ({ selectedFolders = [], verifiedFolders = [] }) => ({
        selectedFolders: [...new Set([...selectedFolders, path!])].slice(0, MOST_FOLDERS),
        verifiedFolders: [...new Set([...verifiedFolders, path!])].slice(0, MOST_FOLDERS),
      }),
    )
  })
  const folders = await observeFolders(c, imap, place, connectionRevision)
  return folders.find(each => each.path === path)
}

/** Adds a folder at the mail server, or gives one another name. */
export async function operateRemoteFolder(
  asked: InputOf<typeof functions.operateRemoteFolder>,
  c: Changing,
  settings: Settings,
): Promise<OperationResult> {
  const place = { workspace: c.caller.workspace, connectionId: asked.connection_id }
  const operation = await c.change(c => begin(asked, c, place))
  const { path, formerPath } = operation
  const {
    result: folder,
    outcome,
    code,
    problem,
  } = await tryOperation(ask =>
    withMailbox(c, settings, place, async (imap, { revision }) => {
      const answer = await ask<{ path: string } | { newPath: string }>(() =>
        formerPath ? imap.mailboxRename(formerPath, path!) : imap.mailboxCreate(path!),
      )
      // Some servers keep all folders below another one.
      const found = 'newPath' in answer ? answer.newPath : answer.path
      return keepFolder(c, imap, place, { ...operation, path: found }, revision)
    }),
  )
  await c.change(c =>
    c.asSystem.update('MailboxOperation', operation.id, { outcome, code, path: folder?.path ?? path }),
  )
  if (outcome === 'REFUSED') throw problem
  return { operationId: operation.id, outcome, code }
}
