import { statfs } from 'node:fs/promises'
import type { Capacity, JobStatus } from '#common/console/functions.ts'
import type { Queries } from '#server/core/database/database.ts'
import type { Settings } from '#server/core/settings.ts'

// How the service itself is doing, for those who run it.

/** What waits to be done, by its kind. The regular ones are there only while they fail. */
export const listJobs = ({ query }: Queries) =>
  query<JobStatus>(
    `select name, count(*)::int waiting, count(*) filter (where attempt > 1)::int failing, min(due) "nextAt"
    from job where id <> name or attempt > 1 group by name order by failing desc, name`,
  )

/** How often the jobs of each kind have failed for somebody, by what they are sent to: an account, an address or a device. */
export async function findFailing({ query }: Queries, to: string[]) {
  const rows = await query<{ name: string; attempts: number }>(
    `select name, max(attempt)::int attempts from job where attempt > 1
      and (input->>'to' = any($1) or input->>'account' = any($1) or input->>'endpoint' = any($1)) group by name`,
    [to],
  )
  return new Map(rows.map(({ name, attempts }) => [name, attempts]))
}

/** How many jobs should have begun minutes ago: no server takes them. */
export async function countLateJobs({ query }: Queries) {
  const sql = `select count(*)::int late from job where due < now() - interval '5 minutes'`
  return (await query<{ late: number }>(sql))[0]!.late
}

/** Does now what has failed and waits for its next turn. */
export const hurryJobs = ({ query }: Queries, name: string) =>
  query('update job set due = now() where name = $1 and attempt > 1 and due > now()', [name])

export async function measureCapacity({ query }: Queries, { DATA_DIR }: Pick<Settings, 'DATA_DIR'>): Promise<Capacity> {
  const [[stored], disk] = await Promise.all([
    query<Pick<Capacity, 'databaseBytes' | 'fileBytes' | 'files' | 'records'>>(
      `select pg_database_size(current_database())::float8 "databaseBytes", coalesce(sum(size), 0)::float8 "fileBytes",
        count(*)::int files,
        (select case when reltuples < 10000 then (select count(*) from record) else reltuples end::float8
          from pg_class where oid = 'record'::regclass) records
      from file`,
    ),
    statfs(DATA_DIR),
  ])
  return { ...stored!, freeBytes: disk.bavail * disk.bsize, diskBytes: disk.blocks * disk.bsize }
}

export async function readDatabaseVersion({ query }: Queries) {
  const [row] = await query<{ version: string }>(`select current_setting('server_version') version`)
  return row!.version
}
