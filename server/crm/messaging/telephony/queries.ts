import type { Queries } from '#server/core/database/database.ts'

/** When so many milliseconds are over by the clock of the database, by which jobs wait. It may run on another machine. */
export async function findInstantAfter({ query }: Queries, ms: number) {
  const [row] = await query<{ instant: string }>(`select now() + $1 * interval '1 millisecond' instant`, [ms])
  return new Date(row!.instant)
}
