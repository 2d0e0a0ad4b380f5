import type { Queries } from '#server/core/database/database.ts'

/** A time in which no server ran, so that nobody could come in. */
export interface Outage {
  since: number
  until: number
}

/** Notes at the start that no server has run since the last of these jobs was done, each of which is done every minute. */
export const noteOutage = ({ query }: Pick<Queries, 'query'>, jobs: string[]) =>
  query(
    `with old as (delete from outage where until < now() - interval '7 days')
    insert into outage (since) select greatest(max(due) - interval '1 minute', (select max(until) from outage))
    from job where id = any($1) and attempt = 0 having max(due) is not null`,
    [jobs],
  )

export const readOutages = ({ query }: Pick<Queries, 'query'>) =>
  query<Outage>(
    `select extract(epoch from since)::float8 * 1000 since, extract(epoch from until)::float8 * 1000 until from outage`,
  )

/** For how long somebody could have come in since then. Whoever is silent has been so for no longer. */
export const openTimeSince = (from: number, outages: readonly Outage[], now = Date.now()) =>
  outages.reduce(
    (time, { since, until }) => time - Math.max(0, Math.min(until, now) - Math.max(since, from)),
    now - from,
  )
