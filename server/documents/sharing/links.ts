import type { InputOf } from '#common/core/functions.ts'
import type { LibraryKind } from '#common/documents/functions.ts'
import type { listLibraryLinks, makeLibraryLink, revokeLibraryLink } from '#common/documents/sharing/functions.ts'
import { newToken } from '#server/core/accounts/links.ts'
import { linkExpired, notFound } from '#server/core/errors.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { noteEvent } from '#server/documents/changeItems.ts'
import { checkManages } from '#server/documents/editItem.ts'
import { readClosedAround } from '#server/documents/queries.ts'
import { listMeant, type Options, PURPOSE } from '#server/documents/sharing/openLinks.ts'
import {
  endPublicLinks,
  findStillOpen,
  listPublicLinks,
  makePublicLink,
  openPublicLink,
} from '#server/sharing/shared/publicLinks.ts'

const DAY_MS = 86_400_000

export async function makeShare(
  { kind, id, days, download_allowed }: InputOf<typeof makeLibraryLink>,
  c: Changing,
): Promise<{ path: string }> {
  await checkManages(c, kind, id)
  const { workspace } = c.caller
  const closed_around = (await readClosedAround(c.queries, workspace, [id])).map(each => each.id)
  const token = await makePublicLink(c, {
    purpose: PURPOSE,
    kind,
    record: { id, workspace_id: workspace },
    from: 'colleague',
    until: new Date(Date.now() + days * DAY_MS),
    options: { download_allowed, closed_around } satisfies Options,
    token: newToken(24),
  })
  await noteEvent(c, { kind, id }, 'LINK_CREATED')
  return { path: `/DocumentsShare/${token}` }
}

export async function listShares({ kind, id }: InputOf<typeof listLibraryLinks>, c: Reading) {
  await c.check(kind, id, 'EDIT')
  const { workspace: home } = c.caller
  const links = await listMeant(c, home, await listPublicLinks(c, PURPOSE, id))
  const open = await findStillOpen(c, { kind, home }, links)
  return links.map(link => ({ id: link.id, expires_at: link.expires_at!, is_open: open.has(link) }))
}

export async function revokeShare({ kind, id, link_id }: InputOf<typeof revokeLibraryLink>, c: Changing) {
  await checkManages(c, kind, id)
  const links = (await listPublicLinks(c, PURPOSE, id)).filter(link => link.id === link_id)
  if (!(await endPublicLinks(c, links))) throw notFound()
  await noteEvent(c, { kind, id }, 'LINK_REVOKED')
  return { revoked: true } as const
}

/** What a link opens, and who has made it: visitors see what that person may read now. */
export async function findShare(c: Reading, token: string) {
  const { workspace, record, options, maker } = await openPublicLink<LibraryKind, Options>(c, PURPOSE, token)
  if (!(await listMeant(c, workspace, [{ record: record.id, options }])).length) throw linkExpired()
  return { workspace, shared: record.id, download_allowed: options.download_allowed, maker: maker! }
}
