import { type AccessSettings, isPlatformAdminUser } from '#common/access/identities.ts'
import { EMAIL_ONLY } from '#common/access/standing.ts'
import type { Account } from '#common/account/session.ts'
import type { StoredAccount } from '#server/core/accounts/accounts.ts'
import type { Queries } from '#server/core/database/database.ts'

/** Whether somebody can choose the simple view, and what they have chosen. Who only reads mail would find nothing else there. */
export async function readSimpleView({ query }: Queries, account: StoredAccount, settings: AccessSettings) {
  const [row] = await query<{ isLimited: boolean; chosen: Account['simple_view'] | null }>(
    `select
      (select coalesce(bool_and(coalesce(trim(doc->>'access_mode') = $2, false)), false) from record
        where kind = 'WorkspaceMembership' and keys @> array['user_id:' || $1] and doc->>'status' = 'active') "isLimited",
      (select jsonb_object_agg(split_part(doc->>'scope', '-', 1), doc - 'scope') from record
        where people = array[$1] and kind = 'SimpleView' and doc->>'scope' in ('mode', 'introduction-v1')) chosen`,
    [account.id, EMAIL_ONLY.accessMode],
  )
  return {
    simple_view_available: !isPlatformAdminUser(account, settings) && !row!.isLimited,
    simple_view: row!.chosen ?? {},
  }
}
