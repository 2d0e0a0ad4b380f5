import type { InputOf } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { openLibraryFile } from '#common/documents/functions.ts'
import type { Queries } from '#server/core/database/database.ts'
import type { Reading } from '#server/core/feature.ts'
import { downloadClosed } from '#server/core/files/errors.ts'
import { findFile, grantViewing, type Viewing } from '#server/core/files/files.ts'
import { grantDriveFile } from '#server/documents/drives/passFile.ts'
import { sourceUnavailable } from '#server/documents/errors.ts'
import { readSurroundings } from '#server/documents/queries.ts'

/** Long enough for a film, and for whoever comes back to it after lunch. */
const OPEN_MS = 6 * 3_600_000

/** Whoever leaves the workspace takes no address along that still opens something there. */
export const viewingFor = ({ caller }: Pick<Reading, 'caller'>, isDownload = false): Viewing => ({
  lifetimeMs: OPEN_MS,
  isDownload,
  member: caller.isPartner ? undefined : caller,
})

/** Where a file opens that lies in a library. Its record names no address, so nothing else opens it. */
export async function openFile({ id, download = false }: InputOf<typeof openLibraryFile>, c: Reading) {
  const { file_key, available } = await c.get('DocumentEntry', id)
  if (available === false) throw sourceUnavailable()
  const [around] = await readSurroundings(c.queries, c.caller.workspace, [id])
  if (download && !around?.downloadAllowed) throw downloadClosed()
  return { path: await findPath(c.queries, { id, file_key }, viewingFor(c, download)) }
}

/** An address that opens a file for so long to whoever has it, wherever the file lies. */
export async function findPath(
  queries: Queries,
  { id, file_key }: Pick<RecordOf<'DocumentEntry'>, 'id' | 'file_key'>,
  viewing: Viewing,
) {
  const file = file_key && (await findFile(queries, file_key))
  const path = file ? grantViewing(file, viewing) : await grantDriveFile(queries, id, viewing)
  if (!path) throw sourceUnavailable()
  return path
}
