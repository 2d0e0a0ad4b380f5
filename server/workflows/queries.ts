import type { Queries } from '#server/core/database/database.ts'
import type { Caller } from '#server/core/reach/callers.ts'

/** The lists in which tasks lie that name somebody, and that this person does not reach. */
export async function findListsBehindTasks({ query }: Queries, { workspace, principals, reach }: Caller) {
  const rows = await query<{ id: string }>(
    `select distinct series id from record where home = $1 and kind = 'Task' and people is null
      and (readers && $2 or circle && $2) and series <> all($3)`,
    [workspace, principals, [...reach.keys()]],
  )
  return rows.map(({ id }) => id)
}
