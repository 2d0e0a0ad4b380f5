import type { Queries } from '#server/core/database/database.ts'

/** A field that goes through these values in their order, such as the stage of a deal. */
export interface Way {
  field: 'stage_id' | 'status'
  values: readonly string[]
  /** The statuses of what was lost. */
  lost: readonly string[]
}

/** With each record the place of the furthest value that it has ever held. The first is 1, and nothing means none of these. */
const furthest = `select id, max(array_position($3::text[], value)) reach from (
    select id, doc->>$2 value from record where id = any($1)
    union all
    select record, changed->$2->>'from' from history where record = any($1) and changed ? $2
  ) held group by id`

/** How many of these records have come how far, those that are lost apart. */
export const countFurthest = ({ query }: Queries, ids: string[], { field, values, lost }: Way) =>
  query<{ place: number | null; is_lost: boolean; count: number }>(
    `select reach place, doc->>'status' = any($4) is_lost, count(*)::int count
    from (${furthest}) reached join record using (id) group by 1, 2`,
    [ids, field, values, lost],
  )

/** Those that have come just as far. */
export const findFurthest = (
  { query }: Queries,
  ids: string[],
  { field, values, lost }: Way,
  place: number | null,
  isLost: boolean,
) =>
  query<{ id: string }>(
    `select id from (${furthest}) reached join record using (id)
    where reach is not distinct from $5::int and (doc->>'status' = any($4)) = $6`,
    [ids, field, values, lost, place, isLost],
  )

/** For how many seconds each record has stood at each value, up to now where it still does. */
const stays = `select moved.id, value, extract(epoch from sum(
      at - coalesce(before, (select created from record where record.id = moved.id))
    )) seconds from (
    select id, value, at, lag(at) over (partition by id order by at) before from (
      select id, doc->>$2 value, now() at from record where id = any($1)
      union all
      select record, changed->$2->>'from', revision from history where record = any($1) and changed ? $2
    ) moves
  ) moved where value = any($3) group by moved.id, value`

export const measureStays = ({ query }: Queries, ids: string[], { field, values }: Way) =>
  query<{ value: string; count: number; median: number; longest: number }>(
    `select value, count(*)::int count, percentile_cont(0.5) within group (order by seconds)::float median,
      max(seconds)::float longest
    from (${stays}) stay group by value`,
    [ids, field, values],
  )

/** Those that have ever stood there, the longest first. */
export const findStays = ({ query }: Queries, ids: string[], { field }: Way, value: string) =>
  query<{ id: string }>(`select id from (${stays}) stay order by seconds desc`, [ids, field, [value]])

/** In which month each customer won their first of these deals, and in which others. Months are numbered from 1. */
const wins = `with won as (
    select coalesce(profile.doc->>'canonical_id', profile.id) customer, width_bucket(
      coalesce((
        select min(revision) from history where record = deal.id and changed->'status'->>'to' = 'WON'
      ), deal.created), $2::timestamptz[]
    ) as month
    from record deal join record profile on profile.id = deal.doc->>'customer_id' where deal.id = any($1)
  ), cohort as (select customer, min(month) first from won group by customer)`

export const countWins = ({ query }: Queries, ids: string[], months: Date[]) =>
  query<{ first: number; month: number; count: number }>(
    `${wins} select first, month, count(distinct customer)::int count from won join cohort using (customer)
    where first > 0 and month < $3 group by 1, 2`,
    [ids, months, months.length],
  )

export const findWins = ({ query }: Queries, ids: string[], months: Date[], first: number, month: number) =>
  query<{ id: string }>(
    `${wins} select distinct customer id from won join cohort using (customer) where first = $3 and month = $4`,
    [ids, months, first, month],
  )
