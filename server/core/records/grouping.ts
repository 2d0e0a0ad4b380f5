import { averageOf, type Group, type Grouping } from '#common/core/groups.ts'
import { wrongInput } from '#server/core/errors.ts'
import { conditionSql, numberSql, textSql, valuesSql } from '#server/core/records/conditions.ts'
import type { RecordKind } from '#server/core/records/kinds.ts'

/** More would make nearly as many groups as there are records. */
const MOST_FIELDS = 3

const day = '[0-9]{4}-[0-9]{2}-[0-9]{2}'

/** The day of an instant where the clocks show a time zone. What is a plain day, or says no time zone, is that day everywhere. */
const daySql = (text: string, timeZone: string) =>
  `case when ${text} ~ '^${day}T.*(Z|[+-][0-9:]+)$' and pg_input_is_valid(${text}, 'timestamptz')
    then to_char((${text})::timestamptz at time zone ${timeZone}::text, 'YYYY-MM-DD') else substring(${text} from '^${day}') end`

type Row = Record<string, string | number | null>

/** What the database has to be asked for to add up records, and how its answer reads. */
export function groupingSql(
  kind: RecordKind,
  { by = [], sum = [], average = [], smallest = [], largest = [], counts = {} }: Grouping,
  bind: (value: unknown) => string,
) {
  if (by.length > MOST_FIELDS) throw wrongInput(`Records are grouped by ${MOST_FIELDS} fields at most.`)
  const lists: string[] = []
  const keys = by.map((each, at) => {
    const field = typeof each === 'string' ? each : each.day
    let text = textSql(kind, field)
    if (kind.isList(field)) {
      lists.push(`cross join lateral (select value from ${valuesSql(field)} each (value) on true) list${at}`)
      text = `list${at}.value`
    }
    return `coalesce(${typeof each === 'string' ? text : daySql(text, bind(each.timeZone))}, '')`
  })

  const fields = [...keys, 'count(*)']
  /** Asks for something of each field, and says where the answer has it. */
  const ask = (names: readonly string[], toSql: (name: string) => string) => {
    const first = fields.length
    fields.push(...names.map(toSql))
    return <Value>(row: Row) => Object.fromEntries(names.map((name, at) => [name, row[`f${first + at}`] as Value]))
  }
  const added = [...new Set([...sum, ...average])]
  const number = (field: string) => numberSql(textSql(kind, field))
  const extreme = (what: 'min' | 'max') => (field: string) =>
    `coalesce(${what}(${number(field)})::text, ${what}(${textSql(kind, field)} collate "C"))`
  const readSum = ask(added, field => `coalesce(sum(${number(field)}), 0)::text`)
  const readNumbers = ask(added, field => `count(${number(field)})`)
  const readSmallest = ask(smallest, extreme('min'))
  const readLargest = ask(largest, extreme('max'))
  const readCounts = ask(Object.keys(counts), name => {
    const conditions = counts[name]!.map(condition => conditionSql(kind, condition, bind))
    return `count(*) filter (where ${conditions.join(' and ') || 'true'})`
  })
  const places = keys.map((_, at) => at + 1)

  return {
    fields: fields.map((sql, at) => `${sql} f${at}`).join(),
    from: ['record', ...lists].join(' '),
    by: places.length ? `group by ${places.join()} order by ${[`${places.length + 1} desc`, ...places].join()}` : '',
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
