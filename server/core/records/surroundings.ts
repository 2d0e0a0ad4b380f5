import type { Queries } from '#server/core/database/database.ts'

/** Whether a place or record is there for some alone, or lies in something that is. What is private there takes over their people. */
export async function isSheltered({ query }: Queries, id: string) {
  const [found] = await query<{ isSheltered: boolean }>(
    `with recursive around as (
      select id, parent from record where id = $1
      union select record.id, record.parent from around join record on record.id = around.parent
    ) select coalesce(bool_or(doc->'is_private' = 'true' or doc->'inherit_access' = 'false'), false) "isSheltered"
    from around join record on record.id = around.id`,
    [id],
  )
  return !!found?.isSheltered
}

interface Ends {
  from: string | null
  to: string | null | undefined
  /** Also counts places that some are let into beside everybody who reaches what is around them, such as a guest. */
  countsGuests?: boolean
}

/**
 * Whether something on the way from one place to another is there for certain people alone: who moves a record over such a
 * border decides who reaches it, as sharing it does. What lies around both ends of the way stays the same.
 */
export async function crossesBorder({ query }: Queries, { from, to, countsGuests = false }: Ends) {
  const around = await query<{ isGuarded: boolean }>(
    `with recursive around as (
      select id, parent, id "end" from record where id = any($1)
      union select record.id, record.parent, "end" from around join record on record.id = around.parent
    ) select bool_or(
      doc->'is_private' = 'true' or doc->'denied_member_emails' <> '[]' or $3 and doc->'member_emails' <> '[]'
      or exists (
        select from record own where own.parent = record.id and own.kind = any($2)
          and ($3 or own.doc->>'access_level' in ('DENY', 'NONE') or own.doc->>'override_type' = 'DENY')
      )
    ) "isGuarded"
    from around join record on record.id = around.id group by around.id having count(distinct "end") = 1`,
    [[from, to], ['EntityAccess', 'ListOverride'], countsGuests],
  )
  return around.some(({ isGuarded }) => isGuarded)
}
