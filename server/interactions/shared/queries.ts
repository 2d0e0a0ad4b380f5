import type { Queries } from '#server/core/database/database.ts'

/** Who has a task that one side has handed over to the other, if that is not to know: then the task itself names nobody. */
export async function findUnnamed({ query }: Queries, task: string) {
  const rows = await query<{ email: string }>(
    `select routing.doc->>'assignee_email' email from record shared
    join record routing on routing.kind = 'SharedTaskRouting' and routing.keys @> array['shared_task_id:' || shared.id]
    where shared.parent = $1 and shared.kind = 'SharedTask' and shared.doc->>'status' = 'ASSIGNED'
      and routing.doc->>'assignee_email' is not null`,
    [task],
  )
  return rows.map(({ email }) => email)
}
