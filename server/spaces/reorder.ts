import type { Patch, RecordOf } from '#common/core/records.ts'
import { compareHierarchyOrder } from '#common/spaces/hierarchyOrder.ts'
import { notFound } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'

/**
 * Puts some of these neighbours into a new order: they share out among themselves the places that they have now, so that
 * the others, whom the caller may not even see, stand as before. If only one of them moves, the caller need not be allowed
 * to change the rest, which keep their order. Answers those of them that have got another number.
 */
export async function reorder<K extends 'Space' | 'List'>(
  c: Changing,
  kind: K,
  ids: string[],
  neighbours: RecordOf<K>[],
  moved?: string,
) {
  const known = new Map(neighbours.map(record => [record.id, record]))
  const wanted = new Set(ids)
  if (![...wanted].every(id => known.has(id)) || (moved && !wanted.has(moved))) throw notFound()
  for (const id of wanted) await c.check(kind, id, moved && id !== moved ? 'VIEW' : 'EDIT')
  const inOrder = neighbours.toSorted(compareHierarchyOrder)
  const next = (moved ? withMoved(inOrder, [...wanted], moved) : wanted).values()
  const changed: RecordOf<K>[] = []
  for (const [sidebar_order, { id }] of inOrder.entries()) {
    const record = known.get(wanted.has(id) ? next.next().value! : id)!
    if (record.sidebar_order === sidebar_order) continue
    const updated = await c.asSystem.update(kind, record.id, { sidebar_order } as Patch<K>)
    if (wanted.has(record.id)) changed.push(updated)
  }
  return changed
}

/** The wanted ones as they stand now, but for the one that moves: it comes after the same one as in the new order. */
function withMoved(now: readonly { id: string }[], wanted: string[], moved: string) {
  const others = now.flatMap(({ id }) => (wanted.includes(id) && id !== moved ? id : []))
  const before = wanted[wanted.indexOf(moved) - 1]
  return others.toSpliced(before === undefined ? 0 : others.indexOf(before) + 1, 0, moved)
}
