import type { Queries } from '#server/core/database/database.ts'

/** In which workspace a domain is proved, of all. Its proof may have lapsed since: it holds until somebody else brings one. */
export async function findHolder({ query }: Pick<Queries, 'query'>, name: string) {
  const [holder] = await query<{ workspace: string; id: string }>(
    `select home workspace, id from record where kind = 'HostedDomain' and keys @> array['name:' || $1]
      and doc->>'ownership' <> 'UNVERIFIED' and doc->>'state' <> 'RELEASED'`,
    [name],
  )
  return holder
}
