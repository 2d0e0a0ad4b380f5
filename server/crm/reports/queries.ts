import type { Queries } from '#server/core/database/database.ts'

/** A field that goes through these values in their order, such as the stage of a deal. */
export interface Way {
  field: 'stage_id' | 'status'
  values: readonly string[]
  /** The statuses of what was lost. */
  lost: readonly string[]
}

/** With each record the place of the furthest value that it has ever held. The first is 1, and nothing means none of these. */
const furthest = `select id, greatest(array_position($3::text[], doc->>$2), far) place, doc->>'status' = any($4) is_lost
  from record left join (
    select record, max(array_position($3::text[], changed->$2->>'from')) far from history where record = any($1) group by record
  ) past on past.record = id where id = any($1)`

/** How many of these records have come how far, those that are lost apart. */
export const countFurthest = ({ query }: Queries, ids: string[], { field, values, lost }: Way) =>
  query<{ place: number | null; is_lost: boolean; count: number }>(
    `select place, is_lost, count(*)::int count from (${furthest}) reached group by 1, 2`,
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
    `select id from (${furthest}) reached where place is not distinct from $5::int and is_lost = $6`,
    [ids, field, values, lost, place, isLost],
  )

/** For how many seconds each record has stood at each value, up to now where it still does: since it was made, or came there. */
const stays = `select id, ($3::text[])[at_place] value, extract(epoch from sum(stay)) seconds from (
    select id, at_place, at - lag(at) over (partition by id order by at) stay from (
      select id, created at, null::int at_place from record where id = any($1)
      union all
      select record, revision, array_position($3::text[], changed->$2->>'from') from history
      where record = any($1) and changed ? $2
      union all
      select id, now(), array_position($3::text[], doc->>$2) from record where id = any($1)
    ) moves
  ) stays where at_place > 0 group by id, at_place`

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
