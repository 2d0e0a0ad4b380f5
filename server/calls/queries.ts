import type { Queries } from '#server/core/database/database.ts'

type Asked = Pick<Queries, 'query'>

/** Of what was said or recorded in a call and names its people, the newest one for each of these circles. */
export const listHeard = async ({ query }: Asked, call: string, kind: string, but = '') =>
  (
    await query<{ id: string }>(
      `select distinct on (doc->'member_emails') id from record
      where parent = $1 and kind = $2 and id <> $3 and jsonb_typeof(doc->'member_emails') = 'array'
      order by doc->'member_emails', created desc`,
      [call, kind, but],
    )
  ).map(({ id }) => id)

/** What belonged to the same people as this one until now belongs to the same again: a long talk has thousands of lines. */
export const shareHeard = ({ query }: Asked, id: string, before: readonly string[], but = '') =>
  query(
    `update record set doc = record.doc || jsonb_build_object('member_emails', one.doc->'member_emails'), home = one.home,
      people = one.people, place = one.place, revision = greatest(now(), record.revision + interval '1 ms')
    from record one where one.id = $1 and record.parent = one.parent and record.kind = one.kind and record.id <> $3
      and record.doc->'member_emails' = $2::jsonb`,
    [id, JSON.stringify(before), but],
  )
