import { keyOf, type Kinds } from '#server/core/records/kinds.ts'
import { inside } from '#server/core/records/told.ts'

interface HandedDown {
  field: string
  value: unknown
  earlier: unknown
  /** The record itself gets it too. */
  isWhole?: boolean
}

/** Sets a field that has changed in all that lies in the record and holds it too. */
export function handDown<Sent>(
  kinds: Kinds,
  send: (sql: string, values: unknown[]) => Sent,
  id: string,
  { field, value, earlier, isWhole = false }: HandedDown,
) {
  const others = kinds.all().flatMap(({ name, isHandedDown }) => (isHandedDown(field) ? [] : name))
  const keys = [keyOf(field, earlier), keyOf(field, value)]
  return send(
    `${inside} update record set doc = doc || jsonb_build_object($2::text, $3::jsonb),
      keys = array_replace(keys, $4, $5), series = case when series = $6 then $3::jsonb #>> '{}' else series end,
      revision = greatest(now(), revision + interval '1 ms')
    from inside where record.id = inside.id and ($7 or record.id <> $1) and doc ? $2 and kind <> all($8)`,
    [id, field, JSON.stringify(value ?? null), ...keys, earlier ?? null, isWhole, others],
  )
}
