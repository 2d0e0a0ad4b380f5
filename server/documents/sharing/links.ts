import type { InputOf } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { LibraryKind } from '#common/documents/functions.ts'
import type { listLibraryLinks, makeLibraryLink, revokeLibraryLink } from '#common/documents/sharing/functions.ts'
import { newToken } from '#server/core/accounts/links.ts'
import { linkExpired, notFound } from '#server/core/errors.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { noteEvent } from '#server/documents/changeItems.ts'
import { checkManages } from '#server/documents/editItem.ts'
import { readLine } from '#server/documents/queries.ts'
import {
  endPublicLinks,
  isStillOpen,
  listPublicLinks,
  makePublicLink,
  openPublicLink,
} from '#server/sharing/shared/publicLinks.ts'

export const PURPOSE = 'documents'
const DAY_MS = 86_400_000

interface Options {
  download_allowed: boolean
  /** What was closed around the item already when the link was made. */
  closed_around?: string[]
}

/** The folders around an item that keep out others. */
async function listClosedAround(c: Pick<Reading, 'queries'>, workspace: string, item: RecordOf<LibraryKind>) {
  const line = 'parent_id' in item ? await readLine(c.queries, workspace, item.parent_id) : []
  return line.flatMap(({ id, isClosed }) => (isClosed ? id : []))
}

/** Whoever has made a link did not mean what is closed around the item only since then. */
const isOpen = ({ closed_around = [] }: Options, closed: string[]) => closed.every(id => closed_around.includes(id))

export async function makeShare(
  { kind, id, days, download_allowed }: InputOf<typeof makeLibraryLink>,
  c: Changing,
): Promise<{ path: string }> {
  await checkManages(c, kind, id)
  const { workspace } = c.caller
  const closed_around = await listClosedAround(c, workspace, await c.get(kind, id))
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
  const item = await c.get(kind, id)
  const closed = await listClosedAround(c, c.caller.workspace, item)
  const links = (await listPublicLinks(c, PURPOSE, id)).filter(({ options }) => isOpen(options as Options, closed))
  return Promise.all(
    links.map(async link => ({
      id: link.id,
      expires_at: link.expires_at!,
      is_open: await isStillOpen(c, kind, item, link),
    })),
  )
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
  if (!isOpen(options, await listClosedAround(c, workspace, record))) throw linkExpired()
  return { workspace, shared: record.id, download_allowed: options.download_allowed, maker: maker! }
}
