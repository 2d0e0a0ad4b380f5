import type { Queries } from '#server/core/database/database.ts'

/**
 * When each of these deals was won for the first time, as people knew it at an instant: some are again, after they were lost. What somebody
 * took back within the hour was a slip. Of a deal that came in with a file as a won one nobody knows it.
 */
export const findFirstWins = ({ query }: Queries, ids: readonly string[], asOf = 'infinity') =>
  query<{ id: string; at: string }>(
    `select id, at from record join (
      select id won, min(since) at from (
        select id, status, at until, lag(at) over (partition by id order by at) since from (
          select id, created at, null status from record where id = any($1)
          union all
          select record, revision, changed->'status'->>'from' from history where record = any($1) and changed ? 'status'
          union all
          select id, 'infinity', doc->>'status' from record where id = any($1)
        ) moves
      ) stays where status = 'WON' and (until > since + interval '1 hour' or until > $2) group by id
    ) first on won = id where at > created or doc->>'is_imported' is distinct from 'true'`,
    [ids, asOf],
  )

/** What a field of each of these records held at an instant. */
export const readPast = async (
  { query }: Queries,
  asked: readonly { id: string; field: string; at: string }[],
): Promise<unknown[]> =>
  (
    await query<{ value: unknown }>(
      `select case when later.record is null then doc->field else later.value end "value"
      from unnest($1::text[], $2::text[], $3::timestamptz[]) with ordinality asked (wanted, field, at, turn)
      left join record on id = wanted
      left join lateral (
        select record, changed->field->'from' "value" from history
        where record = wanted and revision > at and changed ? field order by revision limit 1
      ) later on true order by turn`,
      [asked.map(({ id }) => id), asked.map(({ field }) => field), asked.map(({ at }) => at)],
    )
  ).map(({ value }) => value ?? null)
