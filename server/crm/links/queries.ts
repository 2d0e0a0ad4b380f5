import type { Queries } from '#server/core/database/database.ts'

/** Links to work that is gone for good. What lies in the trash may come back, and then belongs where it did. */
export const findLoose = ({ query }: Queries, limit: number) =>
  query<{ id: string; workspace: string }>(
    `select id, home workspace from record link where kind = 'CrmLink'
      and not exists (select from record where id = link.series) and not exists (select from trash where id = link.series)
    limit $1`,
    [limit],
  )
