import type { Queries } from '#server/core/database.ts'
import { openSecret, sealSecret } from '#server/core/secrets.ts'
import type { Settings } from '#server/core/settings.ts'

type SecretName = 'mail' | 'external-api'
type Sealing = Pick<Settings, 'DATA_DIR'>

/** Keeps a secret of a workspace, or forgets it if it is empty. */
export async function saveWorkspaceSecret(
  { query }: Queries,
  settings: Sealing,
  home: string,
  name: SecretName,
  secret: string,
) {
  if (!secret) return query('delete from workspace_secret where home = $1 and name = $2', [home, name])
  return query(
    `insert into workspace_secret (home, name, secret) values ($1, $2, $3)
    on conflict (home, name) do update set secret = excluded.secret`,
    [home, name, await sealSecret(settings, secret)],
  )
}

/** For the server itself, and no answer. Nothing if there is none. */
export async function readWorkspaceSecret({ query }: Queries, settings: Sealing, home: string, name: SecretName) {
  const sql = 'select secret from workspace_secret where home = $1 and name = $2'
  const [found] = await query<{ secret: string }>(sql, [home, name])
  return found && openSecret(settings, found.secret)
}
