import type { Stored } from '#common/core/records.ts'
import type { PageSearch, Search } from '#common/core/search.ts'
import { toSmallLetters } from '#common/core/words.ts'
import { wrongInput } from '#server/core/errors.ts'
import { heldIn } from '#server/core/records/conditions.ts'
import type { RecordKind } from '#server/core/records/kinds.ts'

/** One of the values by which a list is sorted, the last of them the id: so no two rows have the same place in it. */
interface Key {
  sql: string
  isDescending: boolean
  /** A number with more digits than JavaScript keeps. */
  isExact?: boolean
}

/**
 * Fields that the table keeps in a column too, which is empty where they are missing. So an index has the records of a series in
 * their order, such as the tasks of a list.
 */
const sorted: Record<string, string | undefined> = {
  priority: 'priority',
  assignee_email: 'assignee',
  due_date: 'due',
}

/** More than a place has priorities. To look for each of many values would take longer than to sort a list. */
const MOST_STRETCHES = 30

/** Some of the records that a search finds, which an index has in this order. */
interface Stretch {
  where: string
  order: string
}

/**
 * For a search that reads one series in such an order: where an index has what comes after the cursor, one stretch after the
 * other. Otherwise all of a long list would be sorted to show its head.
 */
export function findStretches(
  kind: RecordKind,
  { query = {}, sort = '', order, after }: PageSearch,
  bind: (value: unknown) => string,
): Stretch[] | undefined {
  const column = sorted[sort.replace('-', '')]
  if (!column || !kind.series || typeof query[kind.series] !== 'string') return

  if (order === 'missing last') {
    const [isMissing, value, id] = after ? fromCursor(after, 3) : []
    if (isMissing) return [{ where: `${column} = '' and id < ${bind(id)}`, order: 'id desc' }]
    const [direction, next] = sort.startsWith('-') ? ['desc', '<'] : ['asc', '>']
    const isNext = after
      ? `${column} ${next}= ${bind(value)} and (${column} ${next} ${bind(value)} or id < ${bind(id)})`
      : 'true'
    return [
      { where: `${column} > '' and ${isNext}`, order: `${column} ${direction}, id desc` },
      { where: `${column} = ''`, order: 'id desc' },
    ]
  }

  if (!Array.isArray(order) || order.length > MOST_STRETCHES || sort.startsWith('-')) return
  const ranks = order.map(toSmallLetters)
  const [reached = 0, id] = (after ? fromCursor(after, 2) : []) as [number?, string?]
  // What stands there twice, or means those without a value, would be found in two stretches.
  if (new Set(['', ...ranks]).size <= ranks.length) return
  const others = ranks.length + 1
  const bounds = ['', ...ranks].toSorted((one, other) => Buffer.compare(Buffer.from(one), Buffer.from(other))).map(bind)
  const isBetween = bounds.map((bound, at) =>
    [`${column} > ${bound}`, ...(bounds[at + 1] ? [`${column} < ${bounds[at + 1]}`] : [])].join(' and '),
  )
  return [
    ...ranks.flatMap((value, at) => (at + 1 < reached ? [] : { rank: at + 1, where: `${column} = ${bind(value)}` })),
    { rank: others, where: `${column} = ''` },
    { rank: others, where: `(${isBetween.join(' or ')})` },
  ].map(({ rank, where }) => ({
    where: rank === reached ? `${where} and id < ${bind(id)}` : where,
    order: 'id desc',
  }))
}

/** Numbers sort by size and texts as a dictionary does, with what is missing at the end, or at the head backwards. */
export function sortKeys(
  kind: RecordKind,
  { sort = '-created_date', order }: Search,
  bind: (value: unknown) => string,
): Key[] {
  const field = sort.replace('-', '')
  const copy = kind.series && order && order !== 'count' ? sorted[field] : undefined
  const column = kind.columnOf(field) ?? copy
  const held = column ?? `${kind.sourceOf(field)}->>'${field}'`
  function valuesOf(): Pick<Key, 'sql' | 'isExact'>[] {
    if (Array.isArray(order)) {
      const ranks = order.map(toSmallLetters)
      return [{ sql: `coalesce(array_position(${bind(ranks)}::text[], lower(${held}::text)), ${ranks.length + 1})` }]
    }
    if (order === 'count')
      return [
        { sql: `case jsonb_typeof(doc->'${field}') when 'array' then jsonb_array_length(doc->'${field}') else 0 end` },
      ]
    return column
      ? [{ sql: column }]
      : [{ sql: heldIn(kind, field).number, isExact: true }, { sql: `${held} collate "und-x-icu"` }]
  }
  const keys: Key[] = valuesOf().map(value => ({ ...value, isDescending: sort.startsWith('-') }))
  if (order === 'missing last') {
    keys.unshift({ sql: copy ? `(${copy} = '')` : `(${held} is null)`, isDescending: false })
    // Most may have no such value yet, and their ids stand in no order. Where an index has the others, it has those by their ids.
    if (!column) keys.push({ sql: kind.columnOf('created_date')!, isDescending: true })
  }
  return [...keys, { sql: 'id', isDescending: true }]
}

export const orderSql = (keys: Key[]) =>
  keys.map(({ sql, isDescending }) => `${sql} ${isDescending ? 'desc' : 'asc'}`).join()

/** The values of a row by which `afterSql` finds what comes after it. */
export const positionSql = (keys: Key[]) =>
  `json_build_array(${keys.map(({ sql, isExact }) => (isExact ? `(${sql})::text` : sql)).join()})`

/** Hides a position from those who read it, so that nobody builds on what it is made of. */
export const toCursor = (position: unknown[]) => Buffer.from(JSON.stringify(position)).toString('base64url')

/** The place of a record in lists by time, for whoever begins in the middle of one. */
export const placeInTime = ({ created_date, id }: Pick<Stored, 'created_date' | 'id'>) => toCursor([created_date, id])

/** What comes after the row at a cursor, whether or not that row is still there. */
export function afterSql(keys: Key[], cursor: string, bind: (value: unknown) => string) {
  const position = fromCursor(cursor, keys.length)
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

function fromCursor(cursor: string, values: number): (string | number | boolean | null)[] {
  try {
    const position: unknown = JSON.parse(Buffer.from(cursor, 'base64url').toString())
    if (Array.isArray(position) && position.length === values) return position
  } catch {}
  throw wrongInput('This is not a place in the list.')
}
