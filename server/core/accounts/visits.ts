import type { Queries } from '#server/core/database/database.ts'

/** Notes that somebody has opened a page. It is kept for three months. */
export async function noteVisit({ query }: Queries, account: string, workspace: string, page: string) {
  await query('delete from visit where account = $1 and day < current_date - 90', [account])
  await query(
    `insert into visit (account, home, page) values ($1, $2, $3)
    on conflict (account, home, page, day) do update set count = visit.count + 1`,
    [account, workspace, page],
  )
}

/** How much somebody has lately done in each of their workspaces, by its id. */
export async function countVisits({ query }: Queries, account: string) {
  const counted = await query<{ home: string; visits: number }>(
    'select home, sum(count)::int visits from visit where account = $1 and day > current_date - 30 group by home',
    [account],
  )
  return new Map(counted.map(({ home, visits }) => [home, visits]))
}
