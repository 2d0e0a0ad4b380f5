import type { IdentityProvider } from '#common/roles/machineKeys.ts'
import type { Queries } from '#server/core/database/database.ts'

/** With its secret, which is sealed. */
interface StoredProvider extends IdentityProvider {
  client_secret: string
}

export async function readWorkspaceSignOn({ query }: Queries, workspace: string) {
  const sql = 'select issuer, client_id, client_secret from workspace_sign_on where home = $1'
  return (await query<StoredProvider>(sql, [workspace]))[0]
}

/** Whether anybody here may show elsewhere who they are. */
export const hasWorkspaceSignOn = async ({ query }: Queries) =>
  (await query('select from workspace_sign_on limit 1')).length > 0

export const saveWorkspaceSignOn = ({ query }: Queries, workspace: string, provider: StoredProvider) =>
  query(
    `insert into workspace_sign_on (home, issuer, client_id, client_secret) values ($1, $2, $3, $4) on conflict (home)
    do update set issuer = excluded.issuer, client_id = excluded.client_id, client_secret = excluded.client_secret`,
    [workspace, provider.issuer, provider.client_id, provider.client_secret],
  )

export const removeWorkspaceSignOn = ({ query }: Queries, workspace: string) =>
  query('delete from workspace_sign_on where home = $1', [workspace])

/**
 * The identity provider that may speak for an address: that of the workspace which has made the account, as long as the
 * person is in no other one and does not own it. Whoever runs a workspace could otherwise sign in as anybody.
 */
export async function findWorkspaceSignOn({ query }: Queries, email: string) {
  const [found] = await query<StoredProvider & { account: string; workspace: string; isRequired: boolean }>(
    `select account.id account, made_in workspace, issuer, client_id, client_secret,
      exists (select from record where home = made_in and kind = 'WorkspaceSecurity' and doc->>'sso_mode' = 'required')
        "isRequired"
    from account
    join workspace_sign_on on workspace_sign_on.home = made_in
    join record workspace on workspace.id = made_in and workspace.kind = 'Workspace'
    where email = $1 and workspace.doc->>'owner_email' <> email
      and (select array_agg(distinct home) from record where kind = 'WorkspaceMembership'
        and keys @> array['user_id:' || account.id] and doc->>'status' = 'active') = array[made_in]
      and not exists (select from record where kind = 'Workspace' and doc->>'owner_email' = email)`,
    [email],
  )
  return found
}
