import type { Kind } from '#common/core/records.ts'
import type { Queries } from '#server/core/database/database.ts'

/** The records of these kinds that name something by its id, also what belongs to one person alone: that is their `account`. */
export const findNaming = ({ query }: Queries, workspace: string, kinds: Kind[], id: string) =>
  query<{ kind: Kind; id: string; account: string | null }>(
    `select kind, id, people[1] account from record
    where home = $1 and kind = any($2) and strpos(doc::text, $3) > 0`,
    [workspace, kinds, JSON.stringify(id)],
  )
