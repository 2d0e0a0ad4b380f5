import type { Queries } from '#server/core/database/database.ts'

/** How these tasks repeat, in whichever workspace they lie: what people keep of a task for themselves names none. */
export const findRules = ({ query }: Queries, tasks: readonly string[]) =>
  query<{ id: string; workspace: string }>(
    `select id, home workspace from record where kind = 'RepeatRule' and parent = any($1)`,
    [tasks],
  )
