import type { Queries } from '#server/core/database/database.ts'

/** The connections of these sorts that are switched on, in all workspaces. */
export const findOpenChannels = ({ query }: Queries, sorts: string[]) =>
  query<{ id: string; workspace: string }>(
    `select id, home workspace from record
    where kind = 'CrmChannel' and keys && $1 and doc @> '{"enabled": true, "archived": false}'
      and not exists (select from home where home.id = record.home and suspended is not null)`,
    [sorts.map(sort => `channel:${sort}`)],
  )
