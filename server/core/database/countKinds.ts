import type { Queries } from '#server/core/database/database.ts'

/** How many records of each of these kinds a workspace has, whoever may read them. */
export async function countKinds({ query }: Queries, workspace: string, kinds: string[]) {
  const rows = await query<{ kind: string; count: number }>(
    'select kind, count(*)::int count from record where home = $1 and kind = any($2) group by kind',
    [workspace, kinds],
  )
  return new Map(rows.map(({ kind, count }) => [kind, count]))
}
