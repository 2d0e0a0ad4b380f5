import type { Queries } from '#server/core/database/database.ts'

/** The history of these records no longer says what these fields held, nor that somebody has changed them. */
export async function forgetChanges({ query }: Queries, records: string[], fields: string[]) {
  await query('update history set changed = changed - $2::text[] where record = any($1) and changed ?| $2', [
    records,
    fields,
  ])
  await query(`delete from history where record = any($1) and changed = '{}'`, [records])
}

/** Whatever has changed in one of these fields. */
export const findChanges = ({ query }: Queries, records: string[], fields: readonly string[]) =>
  query<{ record_id: string; created_date: string; changed: object }>(
    'select record record_id, revision created_date, changed from history where record = any($1) and changed ?| $2',
    [records, fields],
  )

/** Keeps another text of one change, without these fields. */
export const rewriteChange = (
  { query }: Queries,
  { record_id, created_date }: { record_id: string; created_date: string },
  changed: object,
  without: string[],
) =>
  query('update history set changed = (changed || $3) - $4::text[] where record = $1 and revision = $2', [
    record_id,
    created_date,
    JSON.stringify(changed),
    without,
  ])

/** Whoever asks again what has come of a request that names one of these customers, or a record of theirs, learns no more than which record it has made. */
export const forgetAnswers = ({ query }: Queries, customers: string[]) =>
  query(
    `update request set answer = jsonb_strip_nulls(jsonb_build_object('id', answer->'id'))
    where family is not null and answer::text like any(array(
      select '%"' || id || '"%' from unnest($1::text[]) id
      union select '%"' || id || '"%' from record where kind = 'CrmRecord' and keys && $2
    ))`,
    [customers, customers.map(id => `customer_id:${id}`)],
  )

/** What rules have done about the records of these customers names them as they are called now. */
export const renameRuns = ({ query }: Queries, customers: string[]) =>
  query(
    `update automation_run run set doc = jsonb_set(run.doc, '{event,context,title}', record.doc->'title', false)
      || jsonb_build_object('affected', (
        select coalesce(jsonb_agg(
          case made->>'id' when record.id then made || jsonb_build_object('label', record.doc->'title') else made end
          order by place
        ), '[]') from jsonb_array_elements(run.doc->'affected') with ordinality each (made, place)
      ))
    from record where record.id = run.record and record.kind = 'CrmRecord' and record.keys && $1`,
    [customers.map(id => `customer_id:${id}`)],
  )

/** The last entry of each workspace's journal. */
export const findHeads = ({ query }: Queries) =>
  query<{ home: string; sequence: number; hash: string }>(
    `select distinct on (home) home, (doc->>'sequence')::int sequence, doc->>'hash' hash
    from record where kind = 'CrmErasure' order by home, (doc->>'sequence')::int desc`,
  )
