import type { Queries } from '#server/core/database/database.ts'
import type { Caller } from '#server/core/reach/callers.ts'
import type { Shown } from '#server/core/records/hiding.ts'
import type { Doc, RecordKind } from '#server/core/records/kinds.ts'

// What stands in custom fields stays in a record wherever it moves. People from outside get it only of those fields that apply where the
// record lies by now, or that they reach themselves.

/** Guests, interns and the people of partners: they know of a workspace only what is shared with them. */
export const isFromOutside = ({ workspace, standing, isOwner, isSystem }: Caller) =>
  !!workspace && !standing && !isOwner && !isSystem

const INHERITED = `doc->>'custom_field_inherit_from_list_id'`

/** These places, and all that is around them. */
function withAround({ workspace, around }: Caller, places: Iterable<string | null>) {
  const line = new Set([workspace])
  for (let at of places) for (; at && !line.has(at); at = around.get(at) ?? null) line.add(at)
  return line
}

/** Values by the ids and keys of their fields, and where the record lies that holds them. */
export type Held = Omit<Shown, 'doc'> & { values: Doc }

export const valuesOf = (kind: RecordKind, rows: readonly Shown[]): Held[] =>
  rows.flatMap(({ home, place, doc }) => kind.valuesOf(doc).map(values => ({ home, place, values })))

/** The names under which stands what these people do not get, by the values. */
export async function findUnseen(callers: readonly Caller[], all: readonly Held[], { query }: Queries) {
  const unseen = new Map<Doc, string[]>()
  for (const caller of callers.filter(isFromOutside)) {
    const held = all.filter(({ home }) => home === caller.workspace)
    const names = [...new Set(held.flatMap(({ values }) => Object.keys(values)))]
    if (!names.length) continue
    const places = new Set(held.map(({ place }) => place))
    const lines = new Map([...places].map(place => [place, withAround(caller, [place ?? null])]))
    const fields = await query<{ names: string[]; people: string[] | null; places: string[] }>(
      `select array[id, doc->>'key'] names, people, place || array(
        select id from record where id = any($3) and ${INHERITED} = field.place
      ) places from record field where home = $1 and kind = 'CustomField' and (id = any($2) or doc->>'key' = any($2))`,
      [caller.workspace, names, [...new Set([...lines.values()].flatMap(line => [...line]))]],
    )
    const seenIn = (line: ReadonlySet<string>) =>
      new Set(
        fields.flatMap(({ names, people, places }) =>
          (people?.includes(caller.account) ?? places.some(id => line.has(id) || caller.reach.has(id))) ? names : [],
        ),
      )
    const seen = new Map([...lines].map(([place, line]) => [place, seenIn(line)]))
    for (const { place, values } of held)
      unseen.set(
        values,
        Object.keys(values).filter(name => !seen.get(place)!.has(name)),
      )
  }
  return unseen
}

/** The condition that somebody from outside gets all texts that a record holds: others they find by no word in custom fields. */
export function allSeenSql({ valueFields: [field] }: RecordKind, caller: Caller, bind: (value: unknown) => string) {
  if (!field || !isFromOutside(caller)) return
  const places = `${bind([...withAround(caller, caller.reach.keys())])}::text[]`
  const held = `case jsonb_typeof(doc->'${field}') when 'object' then doc->'${field}' else '{}' end`
  const fields = `record field where home = ${bind(caller.workspace)} and kind = 'CustomField' and people is null`
  // Of a single task that is shared with them, they reach no more than that: the fields are those of where it lies.
  return `(record.people is not null or not exists (select from jsonb_each(${held}) held (name, value)
    where jsonb_typeof(value) = 'string' and value <> '""' and name not in (
    select unnest(array[id, coalesce(doc->>'key', id)]) from ${fields}
      and (place = any(${places}) or place in (select ${INHERITED} from record where id = any(${places})))
  ) and (record.place = any(${places}) or not exists (
    select from ${fields} and name in (id, doc->>'key') and place in (record.place, record.doc->>'space_id')
  ))))`
}
