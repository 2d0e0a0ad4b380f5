import type { Draft, Kind, Patch, RecordOf } from '#common/core/records.ts'
import { waitForTurn } from '#server/core/database/waitForTurn.ts'
import type { Changing } from '#server/core/feature.ts'
import { fixedId } from '#server/core/records/fixedId.ts'

/** Changes the one record of a kind that the caller's workspace has, and makes it the first time. */
export async function saveWorkspaceRecord<K extends Kind>(
  c: Changing,
  kind: K,
  change: (record: RecordOf<K> | undefined) => Patch<K> & Draft<K>,
): Promise<RecordOf<K>> {
  const { workspace } = c.caller
  await waitForTurn(c.queries, `${kind} of ${workspace}`)
  const [record] = await c.asSystem.list(kind, { limit: 1 })
  const fields = change(record)
  return record
    ? c.asSystem.update(kind, record.id, fields)
    : c.asSystem.create(kind, { ...fields, id: fixedId(workspace, kind) })
}
