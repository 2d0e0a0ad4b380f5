import type { Database } from '#server/core/database/database.ts'

interface Stored {
  id: string
  kind: string
  doc: object
}

/** All records of these kinds, with those to whom they belong. What was granted anew has another id. */
export async function readBelongings({ query }: Pick<Database, 'query'>, kinds: string[]) {
  const rows = await query<Stored>(
    `select id, kind, parent, home, place, people, readers, circle, doc from record where kind = any($1) order by kind, parent, id`,
    [kinds],
  )
  return rows.map(row => (row.kind === 'EntityAccess' ? { ...row, id: '' } : row))
}

/** As deleted places were once taken for something else when the folder around them came back: they lay open there, and were shared alone. */
export async function openInTrash({ query }: Pick<Database, 'query'>, item: string, place: string, reader: string) {
  const circle = [
    ['OTHERS', 'MANAGE'],
    ['MADE', 'USER:ada@example.com'],
    ['VIEW', `USER:${reader}`],
  ]
  await query('update record set place = $2, circle = $3 where $1 in (id, parent)', [item, place, circle])
}

/** As what people kept for themselves in a record once went to all its people. */
export const shareKept = ({ query }: Pick<Database, 'query'>, id: string) =>
  query(`update record own set people = around.people from record around where around.id = $1 and own.parent = $1`, [
    id,
  ])
