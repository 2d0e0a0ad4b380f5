import type { Queries } from '#server/core/database/database.ts'
import { keyOf } from '#server/core/records/kinds.ts'

/** Whom the news under each of these keys has told. */
export const findTold = ({ query }: Pick<Queries, 'query'>, groups: string[]) =>
  query<{ account: string; group: string }>(
    `select distinct people[1] account, doc->>'group_key' "group" from record where kind = 'InboxItem' and keys && $1`,
    [groups.map(group => keyOf('group_key', group))],
  )
