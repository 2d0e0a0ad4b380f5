import type { Queries } from '#server/core/database/database.ts'
import { keyOf } from '#server/core/records/kinds.ts'

/** What people keep for themselves and that waits for one of these tasks: nobody else sees it. */
export const findOwnWaiting = ({ query }: Queries, tasks: readonly string[]) =>
  query<{ task: string; account: string }>(
    `select distinct doc->>'task_id' task, people[1] account from record
    where kind = 'Dependency' and people is not null and keys && $1`,
    [tasks.map(id => keyOf('depends_on_task_id', id))],
  )
