import { averageOf, type Group, type Grouping } from '#common/core/groups.ts'
import type { Condition } from '#common/core/search.ts'
import { wrongInput } from '#server/core/errors.ts'
import { conditionSql, heldIn, instantSql, isInstant } from '#server/core/records/conditions.ts'
import type { RecordKind } from '#server/core/records/kinds.ts'

/** More would make nearly as many groups as there are records. */
const MOST_FIELDS = 3

const day = '[0-9]{4}-[0-9]{2}-[0-9]{2}'

/** The day of an instant where the clocks show a time zone. What is a plain day, or says no time zone, is that day everywhere. */
const dayOfText = (text: string, timeZone: string) =>
  `case when ${text} ~ '^${day}T.*(Z|[+-][0-9:]+)$' and pg_input_is_valid(${text}, 'timestamptz')
    then to_char((${text})::timestamptz at time zone ${timeZone}::text, 'YYYY-MM-DD') else substring(${text} from '^${day}') end`

/** Where the table keeps what is not in the document: see `columnOf`. */
const columnsOfRecords = [
  'id',
  'home',
  'parent',
  'series',
  'author',
  'created',
  'updated',
  'listed_updated',
  'revision',
]

/** Columns of a query, each of them only once. */
function createColumns(prefix: string) {
  const columns = new Map<string, { name: string; sql: string }>()
  return {
    add(key: string, toSql = () => key) {
      const known = columns.get(key)
      if (known) return known.name
      const name = `${prefix}${columns.size}`
      columns.set(key, { name, sql: toSql() })
      return name
    },
    list: () => [...columns.values()].map(({ name, sql }) => `${sql} ${name}`),
  }
}

/** What one grouping asks of records that were found once for all of them. Its conditions hold for it alone. */
export type GroupingPart = Omit<Grouping, 'query' | 'text' | 'of'>

type Values = (string | number | null)[]

/** What needs the values of each record. */
const adding = ['sum', 'average', 'smallest', 'largest'] as const

/**
 * Adds up what a query finds, in several ways at once: `conditions` say which records. Each value is taken out of its document
 * only once, before PostgreSQL groups them: it would expect as many groups as documents, and sort all of these.
 */
export function groupingSql(
  kind: RecordKind,
  parts: readonly GroupingPart[],
  conditions: readonly string[],
  bind: (value: unknown) => string,
) {
  // Out of the documents first, and then whatever is computed of it: each only once, whoever asks for it.
  const taken = createColumns('t')
  const computed = createColumns('c')
  const source = {
    json: (field: string) => taken.add(`${kind.sourceOf(field)}->'${field}'`),
    text: (field: string) => taken.add(`${kind.sourceOf(field)}->>'${field}'`),
  }
  const meet = (wanted: readonly Condition[], name = seen) =>
    wanted
      .map(each => computed.add(JSON.stringify(each), () => conditionSql(kind, each, bind, source)))
      .map(name)
      .join(' and ') || 'true'
  const textOf = (field: string) => computed.add(heldIn(kind, field, source).text)
  const numberOf = (field: string) => computed.add(heldIn(kind, field, source).number)

  // Several groupings that only count begin with those records together that are alike in all that they ask for: mostly a few thousand.
  const isOnlyCounted = parts.length > 1 && parts.every(part => !adding.some(name => part[name]?.length))
  const alike = createColumns('a')
  const seen = (column: string) => (isOnlyCounted ? alike.add(column) : column)
  const total = (filter = '') => (isOnlyCounted ? `coalesce(sum(alike)${filter}, 0)` : `count(*)${filter}`)

  const described = parts.map((part, at) => {
    const { by = [], sum = [], average = [], smallest = [], largest = [], counts = {}, where = [], limit } = part
    if (by.length > MOST_FIELDS) throw wrongInput(`Records are grouped by ${MOST_FIELDS} fields at most.`)
    const lists: string[] = []
    /** A day only where somebody asks for it: else hardly any two records would be alike. */
    const dayOf = (day: string) =>
      isOnlyCounted ? alike.add(`case when ${meet(where, column => column)} then ${day} end`) : day
    const keys = by.map((each, place) => {
      const field = typeof each === 'string' ? each : each.day
      const column = kind.isList(field) ? undefined : kind.columnOf(field)
      let text: string
      if (kind.isList(field)) {
        const list = seen(computed.add(source.json(field)))
        const values = `case when jsonb_typeof(${list}) = 'array' and ${list} <> '[]' then ${list} else '[null]' end`
        lists.push(`cross join lateral jsonb_array_elements_text(${values}) list${place}`)
        text = `list${place}.value`
        if (typeof each !== 'string') text = dayOfText(text, bind(each.timeZone))
      } else if (typeof each === 'string') text = seen(textOf(field))
      else if (isInstant(column))
        return dayOf(`(${computed.add(column)} at time zone ${bind(each.timeZone)}::text)::date`) // as text it would take longer
      else text = dayOf(dayOfText(textOf(field), bind(each.timeZone)))
      return `coalesce(${text}, '')`
    })

    const fields = [...keys, total()]
    /** Asks for something of each of these, and says where a row has the answers. */
    const ask = (names: readonly string[], toSql: (name: string) => string) => {
      const first = fields.length
      fields.push(...names.map(toSql))
      return <Value>(row: Values) => Object.fromEntries(names.map((name, at) => [name, row[first + at] as Value]))
    }
    const added = [...new Set([...sum, ...average])]
    const extreme = (what: 'min' | 'max') => (field: string) => {
      const column = kind.columnOf(field)
      if (isInstant(column)) return instantSql(`${what}(${computed.add(column)})`)
      return `coalesce(${what}(${numberOf(field)})::text, ${what}(${textOf(field)} collate "C"))`
    }
    const readSum = ask(added, field => `coalesce(sum(${numberOf(field)}), 0)::text`)
    const readNumbers = ask(added, field => `count(${numberOf(field)})`)
    const readSmallest = ask(smallest, extreme('min'))
    const readLargest = ask(largest, extreme('max'))
    const readCounts = ask(Object.keys(counts), name => total(` filter (where ${meet(counts[name]!)})`))
    const order = keys.length ? `group by ${keys.join()} order by ${total()} desc, ${keys.join()}` : ''

    return {
      sql: `(select ${at} part, jsonb_build_array(${fields.join()}) "values" from taken ${lists.join(' ')}
        ${where.length ? `where ${meet(where)}` : ''} ${order} ${limit ? `limit ${bind(limit)}` : ''})`,
      toGroup: (row: Values): Group => {
        const sum = readSum<string>(row)
        const numbers = readNumbers<number>(row)
        return {
          by: row.slice(0, keys.length) as never,
          count: row[keys.length] as number,
          sum,
          numbers,
          average: Object.fromEntries(average.map(field => [field, averageOf(sum[field]!, numbers[field]!)])),
          smallest: readSmallest(row),
          largest: readLargest(row),
          counts: readCounts(row),
        }
      },
    }
  })

  // Without an offset PostgreSQL would join the two, and take each value as often as it is used. As a plain number it would keep
  // several processes from sharing in the work.
  const found = `select ${[...columnsOfRecords, ...taken.list()].join()} from record where ${conditions.join(' and ')} offset '0'`
  const each = `select ${computed.list().join() || '1'} from (${found}) found offset '0'`
  const columns = alike.list()
  const together = `select ${[...columns, 'count(*) alike'].join()} from (${each}) each
    ${columns.length ? `group by ${columns.map((_, at) => at + 1).join()}` : ''}`
  return {
    // One grouping reads them as they come. For several they are kept.
    sql: `with taken as ${parts.length > 1 ? 'materialized' : 'not materialized'} (${isOnlyCounted ? together : each})
      ${described.map(({ sql }) => sql).join(' union all ')}`,
    /** The groups of each part, in their order. */
    read: (rows: readonly { part: number; values: Values }[]) =>
      described.map(({ toGroup }, at) => rows.flatMap(({ part, values }) => (part === at ? [toGroup(values)] : []))),
  }
}
