import type { Queries } from '#server/core/database/database.ts'

/** When each of these deals was won for the first time: some are again, after they were lost. */
export const findFirstWins = ({ query }: Queries, ids: readonly string[]) =>
  query<{ id: string; at: string }>(
    `select id, case when first.status = 'WON' then created else coalesce(first.won, created) end at
    from record left join (
      select record, min(revision) filter (where changed->'status'->>'to' = 'WON') won,
        (array_agg(changed->'status'->>'from' order by revision))[1] status
      from history where record = any($1) and changed ? 'status' group by record
    ) first on record = id where id = any($1)`,
    [ids],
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
