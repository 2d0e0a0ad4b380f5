import type { Draft, Kind, Patch, RecordOf } from '#common/core/records.ts'
import { stale } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'

/**
 * Saves something of which there is one, such as who somebody is in a shop. Whoever did not know of the one that is there replaces
 * nothing: they say no revision.
 */
export function saveKnown<K extends Kind>(
  kind: K,
  known: RecordOf<K> | undefined,
  record: Draft<K> & Patch<K>,
  revision: string | undefined,
  c: Changing,
) {
  if (!known) return c.asSystem.create(kind, record)
  if (!revision) throw stale()
  return c.asSystem.update(kind, known.id, record, revision)
}
