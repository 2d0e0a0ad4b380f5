import type { Queries } from '#server/core/database/database.ts'
import { PLATFORM } from '#server/core/platform.ts'

/** A time in which no server ran, or a place was closed, so that nobody could come in. */
export interface Outage {
  since: number
  until: number
}

/** Notes at the start that no server has run since the last of these jobs was done, each of which is done every minute. */
export const noteOutage = ({ query }: Pick<Queries, 'query'>, jobs: string[]) =>
  query(
    `with old as (delete from outage where until < now() - interval '7 days')
    insert into outage (since) select greatest(max(due) - interval '1 minute', (select max(until) from outage where place is null))
    from job where id = any($1) and attempt = 0 having max(due) is not null`,
    [jobs],
  )

/** Notes that a home opens that was suspended until now. */
export const noteReopened = ({ query }: Pick<Queries, 'query'>, home: string) =>
  query('insert into outage (since, place) select suspended, id from home where id = $1 and suspended < now()', [home])

/** When nobody could come into a workspace, one after the other. */
export const readOutages = ({ query }: Pick<Queries, 'query'>, workspace: string) =>
  query<Outage>(
    `select extract(epoch from lower(time))::float8 * 1000 since, extract(epoch from upper(time))::float8 * 1000 until
    from unnest((select range_agg(tstzrange(since, until)) from (
      select since, until from outage where since < until and (place is null or place = any($1))
      union all select suspended, now() from home where id = any($1) and suspended < now()
    ) closed)) time`,
    [[workspace, PLATFORM]],
  )

/** For how long somebody could have come in since then. Whoever is silent has been so for no longer. */
export const openTimeSince = (from: number, outages: readonly Outage[], now = Date.now()) =>
  outages.reduce(
    (time, { since, until }) => time - Math.max(0, Math.min(until, now) - Math.max(since, from)),
    now - from,
  )
