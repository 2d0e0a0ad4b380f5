import type { RecordOf } from '#common/core/records.ts'
import type { Changing } from '#server/core/feature.ts'

/** What somebody reaches is known from before a change: lists that this has made itself come on top, as far as they reach their space. */
export function reachNew(c: Changing, lists: readonly RecordOf<'List'>[]) {
  const reach = new Map(c.caller.reach)
  for (const { id, space_id } of lists) reach.set(id, reach.get(space_id) ?? 'VIEW')
  return c.as({ ...c.caller, reach })
}
