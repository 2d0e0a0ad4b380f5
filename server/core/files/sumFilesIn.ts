import type { Queries } from '#server/core/database/database.ts'

/** How many bytes the files have that are named in these places, each counted once. */
export async function sumFilesIn({ query }: Queries, places: string[]) {
  const [sum] = await query<{ bytes: string }>(
    `with recursive inside as (
      select id, keys from record where id = any($1)
      union all select record.id, record.keys from inside join record on record.parent = inside.id
    ) select coalesce(sum(size), 0) bytes from file where 'uploads/' || key in (select unnest(keys) from inside)`,
    [places],
  )
  return Number(sum!.bytes)
}
