import type { Queries } from '#server/core/database/database.ts'
import { keyOf } from '#server/core/records/kinds.ts'

/** Whom the newest news under each of these keys has told, and whether what it was about was gone by then. */
export const findAsked = ({ query }: Pick<Queries, 'query'>, groups: string[]) =>
  query<{ account: string; group: string; wasGone: boolean }>(
    `select distinct on (people, doc->'group_key') people[1] account, doc->>'group_key' "group",
      coalesce(doc->'metadata'->'is_gone' = 'true', false) "wasGone"
    from record where kind = 'InboxItem' and keys && $1 order by people, doc->'group_key', created desc`,
    [groups.map(group => keyOf('group_key', group))],
  )
