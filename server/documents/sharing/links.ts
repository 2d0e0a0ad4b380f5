import { randomBytes } from 'node:crypto'
import type { InputOf } from '#common/core/functions.ts'
import type { makeLibraryLink, revokeLibraryLink } from '#common/documents/sharing/functions.ts'
import { readSharingRules } from '#server/admin/shared/workspaceRules.ts'
import { closeLinks, makeLink, openLink } from '#server/core/accounts/links.ts'
import { linkExpired } from '#server/core/errors.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { openColleagues } from '#server/core/reach/colleagues.ts'
import { noteEvent } from '#server/documents/changeItems.ts'
import { checkManages, fieldOf } from '#server/documents/editItem.ts'
import { linksClosed } from '#server/documents/errors.ts'

const PURPOSE = 'documents'
const DAY_MS = 86_400_000

/** As many as the address of the page takes. */
const newToken = () => randomBytes(24).toString('base64url')

const subjectOf = (workspace: string, link: string) => `${workspace}/${link}`

export async function makeShare(
  { kind, id, days, download_allowed }: InputOf<typeof makeLibraryLink>,
  c: Changing,
): Promise<{ path: string }> {
  await checkManages(c, kind, id)
  const rules = await readSharingRules(c)
  if (rules.block_public_sharing || rules.private_attachment_links) throw linksClosed()
  const until = new Date(Date.now() + days * DAY_MS)
  for (const link of await c.asSystem.list('DocumentLink', { query: { item_id: id } }))
    if (Date.parse(link.expires_at) < Date.now()) await c.asSystem.remove('DocumentLink', link.id)
  const link = await c.asSystem.create('DocumentLink', {
    [fieldOf[kind]]: id,
    item_id: id,
    expires_at: until.toISOString(),
    download_allowed,
  })
  await noteEvent(c, { kind, id }, 'LINK_CREATED')
  const token = await makeLink(c.queries, PURPOSE, subjectOf(c.caller.workspace, link.id), until, newToken())
  return { path: `/DocumentsShare/${token}` }
}

export async function revokeShare({ link_id }: InputOf<typeof revokeLibraryLink>, c: Changing) {
  const { item_id, ...link } = await c.get('DocumentLink', link_id)
  const kind = (['DocumentLibrary', 'DocumentFolder', 'DocumentEntry'] as const).find(each => link[fieldOf[each]])!
  await checkManages(c, kind, item_id)
  await closeLinks(c.queries, PURPOSE, subjectOf(c.caller.workspace, link_id))
  await c.asSystem.remove('DocumentLink', link_id)
  await noteEvent(c, { kind, id: item_id }, 'LINK_REVOKED')
  return { revoked: true } as const
}

/** What a link opens, and who has made it: visitors see what that person may read now. */
export async function findShare(c: Reading, token: string) {
  const [workspace = '', id = ''] = (await openLink(c.queries, PURPOSE, token)).split('/')
  const [link] = await c.systemIn(workspace).list('DocumentLink', { query: { id }, limit: 1 })
  // What was made before the owner closed all links is closed too.
  if (!link || (await readSharingRules(c, workspace)).private_attachment_links) throw linkExpired()
  const maker = await (await openColleagues(c.queries, workspace)).find(link.created_by)
  if (!maker) throw linkExpired()
  return { workspace, link, maker }
}
