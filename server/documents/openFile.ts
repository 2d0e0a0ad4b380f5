import type { InputOf } from '#common/core/functions.ts'
import type { openLibraryFile } from '#common/documents/functions.ts'
import type { Reading } from '#server/core/feature.ts'
import { findFile, grantViewing } from '#server/core/files/files.ts'
import { downloadClosed, sourceUnavailable } from '#server/documents/errors.ts'
import { readSurroundings } from '#server/documents/queries.ts'

/** Long enough for a film, and for whoever comes back to it after lunch. */
export const OPEN_MS = 6 * 3_600_000

/** Where a file opens that lies in a library. Its record names no address, so nothing else opens it. */
export async function openFile({ id, download = false }: InputOf<typeof openLibraryFile>, c: Reading) {
  const { file_key, available } = await c.get('DocumentEntry', id)
  if (available === false) throw sourceUnavailable()
  const [around] = await readSurroundings(c.queries, c.caller.workspace, [id])
  if (download && !around?.downloadAllowed) throw downloadClosed()
  const file = file_key && (await findFile(c.queries, file_key))
  if (!file) throw sourceUnavailable()
  return { path: grantViewing(file, { lifetimeMs: OPEN_MS, isDownload: download }) }
}
