import type { AnyRecord, EntityChangeEvent } from '#client/core/data/changes.ts'
import { isSame } from '#common/core/isSame.ts'
import { fits, inOrder, type Search } from '#common/core/search.ts'

/** The server's order: where records sort alike, their ids decide. */
function orderOf(search: Search) {
  const compare = inOrder(search)
  return (one: AnyRecord, other: AnyRecord) =>
    compare(one, other) || (one.id === other.id ? 0 : one.id < other.id ? 1 : -1)
}

/** Sorts after every revision. */
export const endOfTime = '9999'

/**
 * A list of records as it is after some changes: with those that fit its search, in its order. A record that stays the
 * same stays the same object, and so does the list.
 */
export function withChanges<Row extends AnyRecord>(
  rows: Row[],
  search: Search,
  changes: readonly EntityChangeEvent[],
): Row[] {
  if (changes.length === 0) return rows
  const ids = new Set(changes.map(({ id }) => id))
  const before = new Map(rows.filter(({ id }) => ids.has(id)).map(row => [row.id, row]))
  const after = new Map<string, Row | undefined>(before)
  for (const change of changes) if (change.id) after.set(change.id, withChange(after.get(change.id), change))

  const compare = orderOf(search)
  const moved: Row[] = []
  let isSameList = true
  for (const [id, row] of after) {
    const held = before.get(id)
    const fitting = row && fits(row, search) ? row : undefined
    after.set(id, fitting)
    if (fitting === held) continue
    isSameList = false
    if (fitting && !(held && compare(held, fitting) === 0)) moved.push(fitting)
  }
  if (isSameList) return rows

  const left = new Set(moved)
  const result: Row[] = []
  for (const row of rows) {
    const next = before.has(row.id) ? after.get(row.id) : row
    if (next && !left.has(next)) result.push(next)
  }
  for (const row of moved) result.splice(placeAfter(row, result, compare), 0, row)
  return result
}

/** Parts a list after the place of a record, whether or not that is still there. */
export function partAfter<Row extends AnyRecord>(
  end: AnyRecord | undefined,
  rows: Row[],
  search: Search,
): [Row[], Row[]] {
  const place = end ? placeAfter(end, rows, orderOf(search)) : rows.length
  return place === rows.length ? [rows, []] : [rows.slice(0, place), rows.slice(place)]
}

/** What became of records, so that the same change of the same record gives the same object each time. */
const results = new WeakMap<EntityChangeEvent, WeakMap<object, AnyRecord>>()

function withChange<Row extends AnyRecord>(held: Row | undefined, change: EntityChangeEvent): Row | undefined {
  const { action, record, patch, phase } = change
  if (action === 'deleted') return undefined
  const isExpected = phase === 'optimistic'
  // Of what is only expected, nothing counts but the changed fields: others may have changed the rest since.
  const news = held && isExpected && patch ? patch : record
  const revision = record?.record_revision
  if (!news || (!held && action === 'updated' && !revision)) return held // a part of an unknown record is no record
  if (!isExpected && (revision ?? endOfTime) < (held?.record_revision ?? '')) return held // an older answer came later

  const known = results.get(change) ?? new WeakMap<object, AnyRecord>()
  results.set(change, known)
  let next = known.get(held ?? change) as Row | undefined
  if (!next) {
    next = { ...held, ...news } as Row
    if (isSame(held, next)) next = held!
    known.set(held ?? change, next)
  }
  return next
}

function placeAfter(row: AnyRecord, rows: AnyRecord[], compare: ReturnType<typeof orderOf>) {
  let [from, to] = [0, rows.length]
  while (from < to) {
    const middle = (from + to) >> 1
    if (compare(rows[middle]!, row) > 0) to = middle
    else from = middle + 1
  }
  return from
}
