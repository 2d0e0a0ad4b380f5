import type { AnyRecord, EntityChangeEvent } from '#client/core/data/changes.ts'
import { fits, inOrder, type Search } from '#common/core/search.ts'

/** Sorts after every revision. */
const endOfTime = '9999'

/**
 * A list of records as it is after some changes: with those that fit its search, in its order. What comes after `end` is
 * not loaded, and stays away until it is. A record that stays the same stays the same object, and so does the list.
 */
export function withChanges<Row extends AnyRecord>(
  rows: Row[],
  search: Search,
  changes: readonly EntityChangeEvent[],
  end?: AnyRecord,
): Row[] {
  if (changes.length === 0) return rows
  const ids = new Set(changes.map(({ id }) => id))
  const before = new Map(rows.filter(({ id }) => ids.has(id)).map(row => [row.id, row]))
  const after = new Map<string, Row | undefined>(before)
  for (const change of changes) if (change.id) after.set(change.id, withChange(after.get(change.id), change))

  const compare = inOrder(search)
  for (const [id, row] of after)
    if (row && (!fits(row, search) || (end && compare(row, end) > 0))) after.set(id, undefined)
  const changed = [...after].filter(([id, row]) => row !== before.get(id))
  if (changed.length === 0) return rows

  const stays = (row: Row) => {
    const next = after.get(row.id)
    return next && compare(row, next) === 0
  }
  const result = rows.flatMap(row => (!before.has(row.id) ? row : stays(row) ? after.get(row.id)! : []))
  for (const [id, row] of changed) {
    const held = before.get(id)
    if (row && !(held && stays(held))) result.splice(placeOf(row, result, compare), 0, row)
  }
  return result
}

function withChange<Row extends AnyRecord>(held: Row | undefined, { action, record, patch, phase }: EntityChangeEvent) {
  if (action === 'deleted') return undefined
  const isExpected = phase === 'optimistic'
  // Of what is only expected, nothing counts but the changed fields: others may have changed the rest since.
  const news = held && isExpected && patch ? patch : record
  const revision = record?.record_revision
  if (!news || (!held && action === 'updated' && !revision)) return held // a part of an unknown record is no record
  if (!isExpected && (revision ?? endOfTime) < (held?.record_revision ?? '')) return held // an older answer came later
  const next = { ...held, ...news } as Row
  return isSame(held, next) ? held : next
}

function placeOf<Row>(row: Row, rows: Row[], compare: (one: Row, other: Row) => number) {
  let [from, to] = [0, rows.length]
  while (from < to) {
    const middle = (from + to) >> 1
    if (compare(rows[middle]!, row) > 0) to = middle
    else from = middle + 1
  }
  return from
}

/** The new rows, but with the old objects for those that hold the same. */
export function keepSame<Row extends AnyRecord>(old: Row[], rows: Row[]): Row[] {
  const known = new Map(old.map(row => [row.id, row]))
  const result = rows.map(row => {
    const held = known.get(row.id)
    return isSame(held, row) ? held! : row
  })
  return result.length === old.length && result.every((row, index) => row === old[index]) ? old : result
}

/** Whether two values out of JSON hold the same. */
export function isSame(one: unknown, other: unknown): boolean {
  if (one === other) return true
  if (typeof one !== 'object' || typeof other !== 'object' || !one || !other) return false
  const keys = Object.keys(one)
  return (
    keys.length === Object.keys(other).length &&
    Array.isArray(one) === Array.isArray(other) &&
    keys.every(key => isSame(one[key as keyof typeof one], other[key as keyof typeof other]))
  )
}
