import type { Queries } from '#server/core/database/database.ts'

/** Where somebody is a customer or was invited as one, the first first. More than this nobody looks through. */
export const findPortals = ({ query }: Queries, account: string, email: string) =>
  query<{ id: string }>(
    `select home id from record where kind in ('PortalPrincipal', 'PortalInvite')
      and keys && array['account_id:' || $1, 'email:' || $2] and doc->>'revoked_at' is null
    group by home order by min(created) limit 50`,
    [account, email],
  )
