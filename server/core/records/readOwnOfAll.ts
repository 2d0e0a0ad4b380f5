import type { Kind, Records } from '#common/core/records.ts'
import type { Queries } from '#server/core/database/database.ts'

/** What people keep of a record, or of several, for themselves. Only for what tells them something: nobody else may see it. */
export const listOwnOfAll = <K extends Kind>({ query }: Queries, kind: K, parents: string | string[]) =>
  query<{ account: string; id: string; doc: Records[K] }>(
    'select people[1] account, id, doc from record where parent = any($1) and kind = $2 and people is not null',
    [[parents].flat(), kind],
  )

/** The same by account, where each person keeps one thing, such as how far they have read a conversation. */
export const readOwnOfAll = async <K extends Kind>(queries: Queries, kind: K, parent: string) =>
  new Map((await listOwnOfAll(queries, kind, parent)).map(({ account, doc }) => [account, doc]))
