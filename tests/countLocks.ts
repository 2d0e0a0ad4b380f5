import type { Queries } from '#server/core/database/database.ts'

/** How many turns (see `waitForTurn`) a transaction keeps until it ends. The database has room for some thousands in all. */
export async function countLocks({ query }: Pick<Queries, 'query'>) {
  const [held] = await query<{ count: number }>(
    `select count(*)::int from pg_locks where locktype = 'advisory' and pid = pg_backend_pid()`,
  )
  return held!.count
}
