import type { Level } from '#common/access/reach.ts'
import type { RecordOf } from '#common/core/records.ts'
import { notFound } from '#server/core/errors.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { tooDeep } from '#server/documents/errors.ts'
import { readLevels, readLine } from '#server/documents/queries.ts'

export type Container =
  | { kind: 'DocumentFolder'; record: RecordOf<'DocumentFolder'> }
  | { kind: 'DocumentLibrary'; record: RecordOf<'DocumentLibrary'> }

/** The library or folder with this id, if the caller holds the level on it. */
export async function findContainer(
  c: Pick<Reading | Changing, 'list' | 'check'>,
  id: string,
  level: Level,
): Promise<Container> {
  const search = { query: { id }, limit: 1 }
  const [[folder], [library]] = [await c.list('DocumentFolder', search), await c.list('DocumentLibrary', search)]
  if (!folder && !library) throw notFound()
  await c.check(folder ? 'DocumentFolder' : 'DocumentLibrary', id, level)
  return folder ? { kind: 'DocumentFolder', record: folder } : { kind: 'DocumentLibrary', record: library! }
}

/** Whoever opens the innermost reads all around it. */
const MOST_DEPTH = 50

/** Refuses to put a new folder there, or these items with all that lies in them, if too many would lie in each other. */
export async function checkDepth(
  { queries, caller }: Pick<Changing, 'queries' | 'caller'>,
  id: string,
  moved?: string[],
) {
  const around = await readLine(queries, caller.workspace, id) // with the library
  const levels = moved ? await readLevels(queries, caller.workspace, moved, MOST_DEPTH + 1) : 1
  if (around.length + levels > MOST_DEPTH + 1) throw tooDeep(MOST_DEPTH)
}

/** What a record that lies there says of that. */
export const placeIn = ({ kind, record }: Container) =>
  kind === 'DocumentFolder'
    ? { library_id: record.library_id, folder_id: record.id, parent_id: record.id }
    : { library_id: record.id, folder_id: null, parent_id: record.id }
