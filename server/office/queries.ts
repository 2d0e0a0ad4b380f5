import type { Queries } from '#server/core/database/database.ts'

/** Whether any task of the workspace can have an official number: most have none, and every new task asks. */
export async function hasNumberFields(queries: Queries, workspace: string) {
  const found = await queries.query(
    `select from record where home = $1 and kind = 'CustomField' and doc ->> 'field_type' = 'registration_number' limit 1`,
    [workspace],
  )
  return found.length > 0
}
