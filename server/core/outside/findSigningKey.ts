import type { Kind } from '#common/core/records.ts'
import type { Queries } from '#server/core/database/database.ts'
import { readSecret } from '#server/core/outside/secrets.ts'
import { findHome } from '#server/core/reach/places.ts'
import { isSuspended } from '#server/core/reach/suspension.ts'
import type { Settings } from '#server/core/settings.ts'

/** What a program elsewhere signs its calls with that belong to this connection, and its workspace. Nothing while that is suspended. */
export async function findSigningKey(queries: Queries, settings: Settings, kind: Kind, connection: string) {
  const found = await findHome(queries, [kind], connection)
  const key = found && !(await isSuspended(queries, found.home)) && (await readSecret(queries, settings, connection))
  return key ? { key, home: found.home } : undefined
}
