import { changeAddress } from '#server/core/accounts/changeAddress.ts'
import { noPassword } from '#server/core/accounts/passwords.ts'
import { endSessions } from '#server/core/accounts/sessions.ts'
import type { Queries } from '#server/core/database/database.ts'

interface OwnWorkspace {
  id: string
  name: string
  isOwner: boolean
  /** Nobody else is there. */
  isAlone: boolean
}

/** The workspaces that somebody belongs to, as far as it matters when they leave for good. */
export const listOwnWorkspaces = ({ query }: Queries, account: string) =>
  query<OwnWorkspace>(
    `select workspace.id, workspace.doc->>'name' name, workspace.doc->>'owner_email' = email "isOwner",
      not exists (
        select from record other where other.home = workspace.id and other.kind = 'WorkspaceMembership'
          and other.doc->>'status' = 'active' and not other.keys @> array['user_id:' || $1]
      ) "isAlone"
    from account
    join record membership on membership.kind = 'WorkspaceMembership' and membership.keys @> array['user_id:' || $1]
      and membership.doc->>'status' = 'active'
    join record workspace on workspace.id = membership.home
    where account.id = $1 order by name`,
    [account],
  )

/**
 * Deletes what belongs to somebody alone, and all that is known of them. What they wrote for others stays, under the name
 * of nobody in particular.
 */
export async function eraseAccount(queries: Queries, account: string) {
  const { query } = queries
  const workspaces = await listOwnWorkspaces(queries, account)
  const alone = workspaces.filter(({ isAlone }) => isAlone).map(({ id }) => id)
  await query('delete from record where home = any($1) or people = array[$2]', [alone, account])
  await query(`delete from trash where record->>'home' = any($1) or record->'people' = jsonb_build_array($2::text)`, [
    alone,
    account,
  ])

  // Colleagues find the author of what is left among those who were in the workspace.
  await query(
    `update record set doc = doc || '{"status": "deactivated"}', revision = greatest(now(), revision + interval '1 ms')
    where kind = 'WorkspaceMembership' and keys @> array['user_id:' || $1]`,
    [account],
  )
  await changeAddress(queries, account, `${account}@deleted.invalid`)
  await query('update account set password = $2, doc = $3 where id = $1', [
    account,
    noPassword,
    JSON.stringify({ full_name: 'Deleted person', status: 'DEACTIVATED' }),
  ])
  await endSessions(queries, account)
  // Whatever else the database keeps for an account hangs on it.
  const owned = await query<{ table: string; column: string }>(
    `select conrelid::regclass::text "table", attname "column" from pg_constraint
    join pg_attribute on attrelid = conrelid and attnum = conkey[1] where confrelid = 'account'::regclass`,
  )
  for (const { table, column } of owned) await query(`delete from ${table} where ${column} = $1`, [account])
  await query('delete from link where subject = $1', [account])
  await query('delete from request where account = $1', [account])
}
