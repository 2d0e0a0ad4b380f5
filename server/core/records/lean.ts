import type { Kind, RecordOf, Stored } from '#common/core/records.ts'
import { isInstant } from '#server/core/records/conditions.ts'
import type { RecordKind } from '#server/core/records/kinds.ts'

/**
 * Some fields of very many records as text, on their way into a worker: to take all of it apart would hold up this process. The
 * worker does that with `toRecords`.
 */
export interface Lean<K extends Kind = Kind, Field extends keyof RecordOf<K> = keyof RecordOf<K>> {
  fields: readonly Field[]
  /** JSON, in parts that this process receives one by one. */
  texts: string[]
  count: number
}

const ROWS_OF_PART = 2000

/** What to ask the database for. The order of the records is left open. */
export function leanSql(kind: RecordKind, fields: readonly string[], conditions: readonly string[]) {
  const values = fields.map(field => {
    const column = kind.columnOf(field)
    return column
      ? isInstant(column)
        ? `${column} at time zone 'utc'`
        : column
      : `${kind.sourceOf(field)}->'${field}'`
  })
  return `select concat('[', string_agg(value, ','), ']') "text", count(*) from (
      select jsonb_build_array(${values.join()})::text value, row_number() over () / ${ROWS_OF_PART} part
      from record where ${conditions.join(' and ')}
    ) rows group by part`
}

const instants = new Set<string>(['created_date', 'updated_date', 'record_revision'] satisfies (keyof Stored)[])

/** PostgreSQL leaves out the zeros at the end, and the zone. */
const toInstant = (text: string) => `${(text[19] ? text : `${text}.`).padEnd(23, '0')}Z`

/** The records with just these fields, of which those without a value are null. */
export function toRecords<K extends Kind, Field extends keyof RecordOf<K>>({ fields, texts }: Lean<K, Field>) {
  const dated = fields.flatMap((field, at) => (instants.has(field as string) ? at : []))
  // To begin with a copy is several times as fast as to add one field after the other.
  const empty = Object.fromEntries(fields.map(field => [field, null])) as Record<Field, unknown>
  return texts.flatMap(text =>
    (JSON.parse(text) as unknown[][]).map(values => {
      for (const at of dated) values[at] = toInstant(values[at] as string)
      const record = { ...empty }
      for (let at = 0; at < fields.length; at++) record[fields[at]!] = values[at]
      return record as Pick<RecordOf<K>, Field>
    }),
  )
}

/** The other way round, for records that were kept elsewhere. */
export function toLean<K extends Kind, Field extends keyof RecordOf<K>>(
  _: K,
  fields: readonly Field[],
  records: readonly object[],
): Lean<K, Field> {
  const valueOf = (record: object, field: Field) => {
    const value = (record as Record<Field, unknown>)[field] ?? null
    return instants.has(field as string) ? (value as string).slice(0, -1) : value
  }
  const text = JSON.stringify(records.map(record => fields.map(field => valueOf(record, field))))
  return { fields, texts: [text], count: records.length }
}
