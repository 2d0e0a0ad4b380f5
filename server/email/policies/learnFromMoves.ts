import type { Changing, Followed } from '#server/core/feature.ts'
import { wordsOfMail } from '#server/email/policies/mailFilter.ts'
import { teachFilter } from '#server/email/policies/teachFilter.ts'

/** Whoever puts a mail into the spam folder of a hosted mailbox, or takes one out, teaches the filter what it is. */
export async function learnFromMoves(changes: Followed<'RetrievedMessage'>[], c: Changing) {
  const folders = new Map<string, Promise<{ junk?: string; trash?: string } | undefined>>()
  for (const { id, workspaceId, parents, changed } of changes) {
    const { from, to } = changed.folderIds ?? {}
    if (!from?.length || !to?.length) continue
    const [connectionId = ''] = parents
    const known = folders.get(connectionId) ?? findFolders(c, workspaceId, connectionId)
    folders.set(connectionId, known)
    const { junk = '', trash = '' } = (await known) ?? {}
    const wasSpam = from.includes(junk)
    const isSpam = to.includes(junk)
    // On its way it lies in both. What people delete there was spam all the same.
    if (wasSpam === isSpam || (wasSpam && to.every(folder => folder === trash))) continue
    const { parsed, searchText = '', identity } = await c.systemIn(workspaceId).get('RetrievedMessage', id)
    const { messageId, subject, from: senders } = parsed
    const words = wordsOfMail({ sender: senders[0]?.address ?? '', subject, text: searchText })
    await teachFilter(c, workspaceId, { mail: messageId ?? identity, sort: isSpam ? 'SPAM' : 'WANTED', words })
  }
}

async function findFolders(c: Changing, workspace: string, connectionId: string) {
  const system = c.systemIn(workspace)
  const [mailbox] = await system.list('MailboxConnection', { query: { id: connectionId } })
  if (mailbox?.provider !== 'HOSTED') return
  const folders = await system.list('MailFolder', { query: { connectionId, specialUse: ['JUNK', 'TRASH'] } })
  const find = (use: string) => folders.find(({ specialUse }) => specialUse === use)?.id
  return { junk: find('JUNK'), trash: find('TRASH') }
}
