import type { Database } from '#server/core/database/database.ts'

/** How often anybody has had to look anew at who reaches what in the workspace. */
export async function countAccess({ query }: Database) {
  const [home] = await query<{ access: number }>(`select access from home where id = 'workspace'`)
  return home!.access
}

/** Stores a record as it was when whatever was shared alone became a place. */
export async function makeFormerPlace({ query }: Database, id: string) {
  await query(
    `with recursive inside as (
      select id from record where id = $1 union select record.id from inside join record on parent = inside.id
    ) update record set place = $1, circle = null from inside where record.id = inside.id`,
    [id],
  )
  await query(`update home set access = access + 1 where id = 'workspace'`)
}

/** Asks for what a migration asks for once. */
export const askToLeavePlaces = ({ query }: Database) =>
  query(`insert into job (name, sort, input) values ('leaveFormerPlaces', 'long', '{"workspace": "workspace"}')`)

export async function listPlaces({ query }: Database, kinds: string[]) {
  const rows = await query<{ id: string }>('select id from record where place = id and kind = any($1)', [kinds])
  return rows.map(({ id }) => id)
}

export const isJobDone = async ({ query }: Database, name: string) =>
  !(await query('select from job where name = $1', [name])).length
