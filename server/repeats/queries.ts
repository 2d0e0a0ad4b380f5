import type { Queries } from '#server/core/database/database.ts'

/** How these tasks repeat, or those in which they lie, in whichever workspace: what people keep of a task for themselves names none. */
export const findRules = ({ query }: Queries, tasks: readonly string[]) =>
  query<{ id: string; workspace: string }>(
    `with recursive around as (
      select id, parent from record where id = any($1)
      union select record.id, record.parent from around join record on record.id = around.parent and kind = 'Task'
    ) select record.id, home workspace from around join record on record.parent = around.id and kind = 'RepeatRule'`,
    [tasks],
  )

/** Of a task and all that lie in it, those that have a day, or of which people have reminders. */
export const findDated = async ({ query }: Queries, task: string) => {
  const rows = await query<{ id: string }>(
    `with recursive inside as (
      select id, coalesce(doc->>'start_date', doc->>'due_date') dated from record where id = $1
      union select record.id, coalesce(doc->>'start_date', doc->>'due_date')
        from inside join record on record.parent = inside.id and kind = 'Task'
    ) select id from inside
    where dated is not null or exists (select from record where parent = inside.id and kind = 'Reminder')`,
    [task],
  )
  return rows.map(({ id }) => id)
}
