import type { Stored } from '#common/core/records.ts'
import type { Search } from '#common/core/search.ts'
import { wrongInput } from '#server/core/errors.ts'
import type { RecordKind } from '#server/core/records/kinds.ts'

/** One of the values by which a list is sorted, the last of them the id: so no two rows have the same place in it. */
interface Key {
  sql: string
  isDescending: boolean
}

/** Numbers sort by size and texts as a dictionary does, with what is missing at the end, or at the head backwards. */
export function sortKeys(
  kind: RecordKind,
  { sort = '-created_date', order }: Search,
  bind: (value: unknown) => string,
): Key[] {
  const field = sort.replace('-', '')
  const column = kind.columnOf(field)
  const held = column ?? `doc->>'${field}'`
  function valuesOf() {
    if (Array.isArray(order)) {
      const ranks = order.map(value => value.toLowerCase())
      return [`coalesce(array_position(${bind(ranks)}::text[], lower(${held}::text)), ${ranks.length + 1})`]
    }
    if (order === 'count')
      return [`case jsonb_typeof(doc->'${field}') when 'array' then jsonb_array_length(doc->'${field}') else 0 end`]
    const number = `case jsonb_typeof(doc->'${field}') when 'number' then (doc->>'${field}')::numeric end`
    return column ? [column] : [number, `${held} collate "und-x-icu"`]
  }
  const keys = valuesOf().map(sql => ({ sql, isDescending: sort.startsWith('-') }))
  if (order === 'missing last') keys.unshift({ sql: `(${held} is null)`, isDescending: false })
  return [...keys, { sql: 'id', isDescending: true }]
}

export const orderSql = (keys: Key[]) =>
  keys.map(({ sql, isDescending }) => `${sql} ${isDescending ? 'desc' : 'asc'}`).join()

/** The values of a row by which `afterSql` finds what comes after it. */
export const positionSql = (keys: Key[]) => `json_build_array(${keys.map(({ sql }) => sql).join()})`

/** Hides a position from those who read it, so that nobody builds on what it is made of. */
export const toCursor = (position: unknown[]) => Buffer.from(JSON.stringify(position)).toString('base64url')

/** The place of a record in lists by time, for whoever begins in the middle of one. */
export const placeInTime = ({ created_date, id }: Pick<Stored, 'created_date' | 'id'>) => toCursor([created_date, id])

/** What comes after the row at a cursor, whether or not that row is still there. */
export function afterSql(keys: Key[], cursor: string, bind: (value: unknown) => string) {
  const position = fromCursor(cursor)
  if (position?.length !== keys.length) throw wrongInput('This is not a place in the list.')
  return keys.reduceRight((rest, { sql, isDescending }, index) => {
    const value = position[index]
    const isMissing = value === null
    if (isMissing) return isDescending ? `(${sql} is not null or ${rest})` : `${sql} is null and ${rest}`
    const bound = bind(value)
    // The first condition says nothing new, but an index can begin with it.
    if (isDescending) return `${sql} <= ${bound} and (${sql} < ${bound} or ${rest})`
    return `(${sql} is null or ${sql} >= ${bound} and (${sql} > ${bound} or ${rest}))`
  }, 'false')
}

function fromCursor(cursor: string): (string | number | null)[] | undefined {
  try {
    const position: unknown = JSON.parse(Buffer.from(cursor, 'base64url').toString())
    if (Array.isArray(position)) return position
  } catch {}
}
