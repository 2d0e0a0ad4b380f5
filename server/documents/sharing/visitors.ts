import type { AnswerOf, InputOf } from '#common/core/functions.ts'
import type { openSharedFile, readSharedFolder, SharedNode } from '#common/documents/sharing/functions.ts'
import { linkExpired } from '#server/core/errors.ts'
import type { Reading } from '#server/core/feature.ts'
import { downloadClosed } from '#server/core/files/errors.ts'
import { findFiles, grantViewing } from '#server/core/files/files.ts'
import { mayReach } from '#server/core/records/belonging.ts'
import { sourceUnavailable } from '#server/documents/errors.ts'
import { findPath } from '#server/documents/openFile.ts'
import { readHeritage, readSurroundings } from '#server/documents/queries.ts'
import { findShare } from '#server/documents/sharing/links.ts'

const PAGE = 100
/** A film goes on after its link was revoked, but not for long. */
const OPEN_MS = 3_600_000

type Share = Awaited<ReturnType<typeof findShare>>

/**
 * These items as visitors see them: what lies in the shared item, as far as its people are handed on and whoever has made the link reaches
 * it. An owner reaches also what is closed to everybody else.
 */
async function toNodes(
  { queries, systemIn }: Reading,
  { workspace, shared, download_allowed, maker }: Share,
  ids: string[],
) {
  const inside = systemIn(workspace)
  const heritage = await readHeritage(queries, workspace, ids)
  const heirs = heritage.flatMap(({ item, id }) => (id === shared ? item : []))
  const around = await readSurroundings(queries, workspace, heirs)
  const reached = new Map(around.flatMap(row => (mayReach(maker, row, 'VIEW') ? [[row.id, row] as const] : [])))
  const search = { query: { id: [...reached.keys()] }, limit: ids.length }
  const [libraries, folders, files] = reached.size
    ? [
        await inside.list('DocumentLibrary', search),
        await inside.list('DocumentFolder', search),
        await inside.list('DocumentEntry', search),
      ]
    : [[], [], []]
  const pictures = await findFiles(
    queries,
    around.flatMap(({ picture }) => picture ?? []),
  )
  const nodes = [
    ...[...libraries, ...folders].map(({ id, name }): SharedNode => ({
      id,
      kind: 'FOLDER',
      name,
      downloadAllowed: false,
    })),
    ...files.flatMap(({ id, name, mime_type, size, available, file_key, created_date }): SharedNode[] => {
      if (available === false) return []
      const picture = pictures.find(({ key }) => key === file_key)
      return [
        {
          id,
          kind: 'FILE',
          name,
          mimeType: mime_type ?? undefined,
          size: size ?? undefined,
          addedAt: created_date,
          downloadAllowed: download_allowed && reached.get(id)!.downloadAllowed,
          picture: picture && grantViewing(picture, { lifetimeMs: OPEN_MS, isDownload: false }),
        },
      ]
    }),
  ]
  return ids.flatMap(id => nodes.find(node => node.id === id) ?? [])
}

export async function readShared(
  { token, id, cursor }: InputOf<typeof readSharedFolder>,
  c: Reading,
): Promise<AnswerOf<typeof readSharedFolder>> {
  const share = await findShare(c, token)
  const { shared, workspace } = share
  const inside = c.systemIn(workspace)
  const shown = id ?? shared
  const [current] = await toNodes(c, share, [shown])
  if (!current) throw linkExpired()
  if (current.kind === 'FILE') return { current: { name: current.name }, items: [current] }

  const query = { parent_id: shown }
  const folders = cursor ? [] : await inside.list('DocumentFolder', { query, sort: 'name', limit: 1000 })
  const files = await inside.page('DocumentEntry', { query, sort: 'name', limit: PAGE, after: cursor })
  const items = await toNodes(
    c,
    share,
    [...folders, ...files.rows].map(each => each.id),
  )
  const [above] = shown === shared ? [] : await inside.list('DocumentFolder', { query: { id: shown } })
  return {
    current: { name: current.name, parentId: above?.parent_id },
    items,
    next: files.next ?? undefined,
  }
}

export async function openShared({ token, id, download = false }: InputOf<typeof openSharedFile>, c: Reading) {
  const share = await findShare(c, token)
  const [node] = await toNodes(c, share, [id])
  if (node?.kind !== 'FILE') throw linkExpired()
  if (download && !node.downloadAllowed) throw downloadClosed()
  const [entry] = await c.systemIn(share.workspace).list('DocumentEntry', { query: { id } })
  if (!entry) throw sourceUnavailable()
  return { path: await findPath(c.queries, entry, { lifetimeMs: OPEN_MS, isDownload: download }) }
}
