import type { Patch, RecordOf } from '#common/core/records.ts'
import { compareHierarchyOrder } from '#common/spaces/hierarchyOrder.ts'
import { notFound } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'

/**
 * Puts some of these neighbours into a new order: they share out among themselves the places that they have now, so that
 * the others, whom the caller may not even see, stand as before. Answers those of them that have got another number.
 */
export async function reorder<K extends 'Space' | 'List'>(
  c: Changing,
  kind: K,
  ids: string[],
  neighbours: RecordOf<K>[],
) {
  const known = new Map(neighbours.map(record => [record.id, record]))
  const wanted = new Set(ids)
  if (![...wanted].every(id => known.has(id))) throw notFound()
  const next = wanted.values()
  for (const id of wanted) await c.check(kind, id, 'EDIT')
  const changed: RecordOf<K>[] = []
  for (const [sidebar_order, { id }] of neighbours.toSorted(compareHierarchyOrder).entries()) {
    const record = known.get(wanted.has(id) ? next.next().value! : id)!
    if (record.sidebar_order === sidebar_order) continue
    const updated = await c.asSystem.update(kind, record.id, { sidebar_order } as Patch<K>)
    if (wanted.has(record.id)) changed.push(updated)
  }
  return changed
}
