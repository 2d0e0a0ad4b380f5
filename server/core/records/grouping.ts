import { averageOf, type Group, type Grouping } from '#common/core/groups.ts'
import { wrongInput } from '#server/core/errors.ts'
import { conditionSql, heldIn, instantSql, isInstant, valuesSql } from '#server/core/records/conditions.ts'
import type { RecordKind } from '#server/core/records/kinds.ts'

/** More would make nearly as many groups as there are records. */
const MOST_FIELDS = 3

const day = '[0-9]{4}-[0-9]{2}-[0-9]{2}'

/** The day of an instant where the clocks show a time zone. What is a plain day, or says no time zone, is that day everywhere. */
const daySql = (text: string, timeZone: string) =>
  `case when ${text} ~ '^${day}T.*(Z|[+-][0-9:]+)$' and pg_input_is_valid(${text}, 'timestamptz')
    then to_char((${text})::timestamptz at time zone ${timeZone}::text, 'YYYY-MM-DD') else substring(${text} from '^${day}') end`

type Row = Record<string, string | number | null>

/**
 * Adds up what a query finds: `from` says where it looks, and `conditions` for which records. Each value is taken out of its
 * document only once, before PostgreSQL groups them: it would expect as many groups as documents, and sort all of these.
 */
export function groupingSql(
  kind: RecordKind,
  { by = [], sum = [], average = [], smallest = [], largest = [], counts = {}, limit }: Grouping,
  conditions: readonly string[],
  bind: (value: unknown) => string,
) {
  if (by.length > MOST_FIELDS) throw wrongInput(`Records are grouped by ${MOST_FIELDS} fields at most.`)
  const lists: string[] = []
  const taken: string[] = []
  const take = (sql: string) => `v${taken.push(sql)}`
  let isSpread = false
  const keys = by.map((each, at) => {
    const field = typeof each === 'string' ? each : each.day
    let { text } = heldIn(kind, field)
    if (kind.isList(field) && typeof each === 'string' && !isSpread) {
      isSpread = true
      // Several times as fast as a join, but of two lists it would pair the first values, the second and so on.
      const list = `doc->'${field}'`
      text = `jsonb_array_elements_text(case when jsonb_typeof(${list}) = 'array' and ${list} <> '[]' then ${list} else '[null]' end)`
    } else if (kind.isList(field)) {
      lists.push(`cross join lateral (select value from ${valuesSql(field)} each (value) on true) list${at}`)
      text = `list${at}.value`
    }
    return `coalesce(${take(typeof each === 'string' ? text : daySql(text, bind(each.timeZone)))}, '')`
  })

  const fields = [...keys, 'count(*)']
  /** Asks for something of each of these, and says where a row has the answers. */
  const ask = (names: readonly string[], toSql: (name: string) => string) => {
    const first = fields.length
    fields.push(...names.map(toSql))
    return <Value>(row: Row) => Object.fromEntries(names.map((name, at) => [name, row[`f${first + at}`] as Value]))
  }
  const added = [...new Set([...sum, ...average])]
  const numbers = new Map(added.map(field => [field, take(heldIn(kind, field).number)]))
  const extreme = (what: 'min' | 'max') => (field: string) => {
    const column = kind.columnOf(field)
    if (isInstant(column)) return instantSql(`${what}(${take(column)})`)
    const { text, number } = heldIn(kind, field)
    return `coalesce(${what}(${take(number)})::text, ${what}(${take(text)} collate "C"))`
  }
  const readSum = ask(added, field => `coalesce(sum(${numbers.get(field)}), 0)::text`)
  const readNumbers = ask(added, field => `count(${numbers.get(field)})`)
  const readSmallest = ask(smallest, extreme('min'))
  const readLargest = ask(largest, extreme('max'))
  const readCounts = ask(Object.keys(counts), name => {
    const wanted = counts[name]!.map(condition => conditionSql(kind, condition, bind))
    return `count(*) filter (where ${take(wanted.join(' and ') || 'true')})`
  })
  const order = `group by ${keys.join()} order by count(*) desc, ${keys.join()}`

  return {
    sql: `select ${fields.map((sql, at) => `${sql} f${at}`).join()} from (
        select ${taken.map((sql, at) => `${sql} v${at + 1}`).join()} from ${['record', ...lists].join(' ')}
        where ${conditions.join(' and ')} offset 0
      ) taken ${keys.length ? order : ''} ${limit ? `limit ${bind(limit)}` : ''}`,
    toGroup: (row: Row): Group => {
      const sum = readSum<string>(row)
      const numbers = readNumbers<number>(row)
      return {
        by: keys.map((_, at) => row[`f${at}`]) as never,
        count: row[`f${keys.length}`] as number,
        sum,
        numbers,
        average: Object.fromEntries(average.map(field => [field, averageOf(sum[field]!, numbers[field]!)])),
        smallest: readSmallest(row),
        largest: readLargest(row),
        counts: readCounts(row),
      }
    },
  }
}
