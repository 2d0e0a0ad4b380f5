import { allows } from '#common/access/reach.ts'
import type { Reading } from '#server/core/feature.ts'
import { findNamedFiles } from '#server/documents/queries.ts'

const MOST = 1000

/** Whoever was let into a folder or file alone finds it in no library. */
export async function listLetIn(_: unknown, c: Reading) {
  const { reach, around, isOwner } = c.caller
  if (isOwner) return { folders: [], files: [] }
  const places = [...reach].flatMap(([id, level]) => (allows(level, 'VIEW') ? id : []))
  const seen = new Set(places)
  const outermost = places.filter(id => !seen.has(around.get(id) ?? ''))
  const named = await findNamedFiles(c.queries, c.caller, places, MOST)
  const find = async (kind: 'DocumentFolder' | 'DocumentEntry', ids: string[]) =>
    ids.length
      ? (await c.list(kind, { query: { id: ids }, projection: 'document_list', limit: MOST })).map(({ id }) => id)
      : []
  const [folders, files] = await Promise.all([
    find('DocumentFolder', outermost),
    find(
      'DocumentEntry',
      named.map(({ id }) => id),
    ),
  ])
  return { folders, files }
}
