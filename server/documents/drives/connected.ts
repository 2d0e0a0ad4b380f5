import type { Queries } from '#server/core/database/database.ts'
import { readSecret } from '#server/core/outside/secrets.ts'
import type { Settings } from '#server/core/settings.ts'
import { DriveError } from '#server/documents/drives/drive.ts'
import { openDrive } from '#server/documents/drives/openDrive.ts'
import { findConnection } from '#server/documents/drives/queries.ts'

/** A drive that somebody has connected, with whose it is. */
export async function openConnected(queries: Queries, settings: Settings, id: string) {
  const connection = await findConnection(queries, id)
  const password = connection && (await readSecret(queries, settings, id))
  if (!password) throw new DriveError('DOCUMENT_SOURCE_RECONNECT')
  return { connection, drive: openDrive(settings, connection, password) }
}
