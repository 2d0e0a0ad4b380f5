import { someNames } from '#common/core/text/someNames.ts'
import { findPeople } from '#server/core/accounts/accounts.ts'
import type { Changing, Follower } from '#server/core/feature.ts'
import { findLeavers } from '#server/core/reach/findLeavers.ts'
import { findWhomToTell } from '#server/core/reach/findWhomToTell.ts'
import { textIn } from '#server/documents/drives/copy.ts'
import { findConnection, listSingleFiles } from '#server/documents/drives/queries.ts'
import { settleForAll } from '#server/inbox/shared/settleForAll.ts'
import { settleInboxItems } from '#server/inbox/shared/settleInboxItems.ts'
import { inEachLanguage, notify } from '#server/notifications/shared/notify.ts'

/** A notification names no more folders and files. */
const MOST_NAMED = 10

/** Whoever takes somebody out of the workspace, or its owner, learns what closes in its libraries: their drives go with them. */
export const tellOfLeftDrives: Follower<'WorkspaceMembership'> = async (changes, c) => {
  const { workspace } = c.caller
  for (const { user_id, user_email: email } of await findLeavers(changes, c)) {
    const drives = await c.systemIn(workspace, user_id).list('DocumentConnection', { limit: 100 })
    const open = drives.filter(({ status }) => status !== 'DISCONNECTED').map(({ id }) => id)
    if (!open.length) continue
    const reader = await findWhomToTell(email, c)
    if (!reader) continue
    const names = await findNames(c.as(reader), open)
    if (!names.length) continue
    const [person] = await findPeople(c.queries, [email])
    await c.start(notify, {
      to: [reader.account],
      event: 'approvals',
      type: 'DRIVE_LEFT',
      title: inEachLanguage(language =>
        textIn(language)('Files from a drive of {0} do not open any more', person?.full_name || email),
      ),
      message: someNames(names, MOST_NAMED),
      url: '/Documents',
      workspace,
    })
  }
}

/** What came from these drives, by the folders that were added as a whole, and by single files. */
async function findNames(c: Changing, connection_id: string[]) {
  const imports = await c.asSystem.list('DocumentImportJob', { query: { connection_id }, limit: 1000 })
  const files = await Promise.all(connection_id.map(id => listSingleFiles(c.queries, id, '', MOST_NAMED + 1)))
  const found = await Promise.all([
    c.list('DocumentFolder', { query: { id: imports.map(each => each.document_folder_id) }, limit: 1000 }),
    c.list('DocumentEntry', { query: { id: files.flat().map(({ record }) => record) }, limit: 1000 }),
  ])
  return found.flat().map(({ name }) => name)
}

const newsOfStorage = (workspace: string) => `storage of ${workspace}`

/** The owner has seen to all copies that needed another drive. */
export async function settleStorage(c: Changing) {
  const lost = await c.asSystem.list('StorageTarget', { query: { last_error: 'DOCUMENT_IMPORT_ACCESS' }, limit: 1 })
  if (!lost.length) await settleForAll(c, [newsOfStorage(c.caller.workspace)])
}

/** Copies go to a drive of the owner alone. Whoever owns the workspace now hears that they have to choose one of theirs. */
export const followOwner: Follower<'Workspace'> = async (changes, c) => {
  for (const { id: workspace, changed } of changes) {
    const { from, to } = changed.owner_email ?? {}
    if (!to) continue
    // They can't any more. The new owner may have had this notice before, and is about to get it again.
    for (const { id: account } of from ? await findPeople(c.queries, [from]) : [])
      await c.start(settleInboxItems, { account, group: newsOfStorage(workspace) })
    const inside = c.systemIn(workspace)
    const [owner] = await findPeople(c.queries, [(await inside.get('Workspace', workspace)).owner_email])
    let isLost = false
    for (const { id, connection_id } of await inside.list('StorageTarget', {})) {
      const isTheirs = (await findConnection(c.queries, connection_id))?.owner === owner?.id
      await inside.update('StorageTarget', id, { last_error: isTheirs ? null : 'DOCUMENT_IMPORT_ACCESS' })
      isLost ||= !isTheirs
    }
    if (!isLost || !owner) continue
    await c.start(notify, {
      to: [owner.id],
      event: 'approvals',
      type: 'STORAGE_LOST',
      title: inEachLanguage(language => textIn(language)('No more copies of the files of this workspace are made')),
      message: inEachLanguage(language =>
        textIn(language)('They went to a drive of the former owner. Choose one of yours.'),
      ),
      url: '/WorkspaceSettings?section=storage',
      workspace,
      group: newsOfStorage(workspace),
    })
  }
}
