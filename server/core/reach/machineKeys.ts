import { DIRECTORY_SCOPE, type MachineKey, opensAll } from '#common/roles/machineKeys.ts'
import type { Rule } from '#server/core/access.ts'
import { hashToken, newToken } from '#server/core/accounts/links.ts'
import type { Queries } from '#server/core/database/database.ts'
import { forbidden } from '#server/core/errors.ts'
import { findNamed } from '#server/core/reach/colleagues.ts'

type Purpose = 'api' | 'scim'

interface NewKey {
  home: string
  purpose: Purpose
  name: string
  scopes: readonly string[]
  author: string
  until: Date | null
}

/** Whoever was removed from the workspace, or shut out by the platform, whose keys open nothing any more. */
const isGone = `(exists (
  select from record where home = machine_key.home and kind = 'WorkspaceMembership'
    and doc->>'user_email' = machine_key.author and doc->>'status' = 'deactivated'
) or exists (select from account where email = machine_key.author and doc->>'status' = 'DISABLED'))`

/** Makes a key and answers its token, which nobody can read again. */
export async function makeMachineKey({ query }: Queries, key: NewKey) {
  const token = `ririda_${newToken()}`
  await query(
    `insert into machine_key (id, home, purpose, name, scopes, author, until, hash)
    values ($1, $2, $3, $4, $5, $6, $7, $8)`,
    [crypto.randomUUID(), key.home, key.purpose, key.name, key.scopes, key.author, key.until, hashToken(token)],
  )
  return token
}

/** The newest come first. `after` is the id of the last one that is known already. */
export async function listMachineKeys(queries: Queries, home: string, purpose: Purpose, after = '', limit = 50) {
  const keys = await queries.query<MachineKey>(
    `select id, name, scopes, author created_by, created created_date, until expires_at, used last_used_at,
      case when ${isGone} then 'gone' when author = (
        select doc->>'owner_email' from record where kind = 'Workspace' and id = machine_key.home
      ) then 'owner' else 'member' end maker
    from machine_key where home = $1 and purpose = $2
      and ($3 = '' or (created, id) < (select created, id from machine_key where id = $3 and home = $1))
    order by created desc, id desc limit $4`,
    [home, purpose, after, limit],
  )
  const members = [...new Set(keys.flatMap(key => (key.maker === 'member' ? key.created_by : [])))]
  const makers = new Map(
    await Promise.all(members.map(async email => [email, await findNamed(queries, home, email)] as const)),
  )
  const isShut = ({ maker, scopes, created_by, expires_at }: MachineKey) =>
    (maker === 'member' && !opensAll(scopes, makers.get(created_by))) ||
    // The token of a directory has no last day, unless it has ended with the rights of its maker.
    (maker !== 'gone' && purpose === 'scim' && !!expires_at)
  return keys.map((key): MachineKey => (isShut(key) ? { ...key, maker: 'shut' } : key))
}

/** Whoever has made keys for a workspace. */
export const findKeyMakers = async ({ query }: Queries, home: string) =>
  (await query<{ author: string }>('select distinct author from machine_key where home = $1', [home])).map(
    ({ author }) => author,
  )

/** The keys that somebody has made for a workspace, as far as they open all that they are for. */
export async function findOpenKeysBy(queries: Queries, home: string, author: string) {
  const keys = await queries.query<{ id: string; name: string; scopes: string[] }>(
    'select id, name, scopes from machine_key where home = $1 and author = $2 and (until is null or until > now())',
    [home, author],
  )
  const maker = keys.length ? await findNamed(queries, home, author) : undefined
  return keys.filter(({ scopes }) => opensAll(scopes, maker))
}

/** Ends these keys of somebody, or all of them, for good: they open nothing again if their maker has other rights one day, or comes back. */
export const endKeysBy = ({ query }: Queries, home: string, author: string, ids: readonly string[] | null = null) =>
  query(
    `update machine_key set until = now()
    where home = $1 and author = $2 and (until is null or until > now()) and ($3::text[] is null or id = any($3))`,
    [home, author, ids],
  )

/** Deletes a key, or all of a purpose. */
export const revokeMachineKeys = ({ query }: Queries, home: string, purpose: Purpose, id?: string) =>
  query('delete from machine_key where home = $1 and purpose = $2 and ($3::text is null or id = $3)', [
    home,
    purpose,
    id ?? null,
  ])

interface Shown {
  token: string
  workspace: string
  purpose?: Purpose
  scope: string
}

/** The key that a program shows, if it opens this in the workspace, and by whom it was made. Whatever is wrong with a key, the answer is the same. */
export async function openMachineKey(queries: Queries, { token, workspace, purpose = 'api', scope }: Shown) {
  const [key] = await queries.query<{ id: string; author: string }>(
    `update machine_key set used = now() where hash = $1 and home = $2 and purpose = $3 and $4 = any(scopes)
      and (until is null or until > now()) and not ${isGone} and not exists (select from home where id = $2 and suspended is not null)
    returning id, author`,
    [hashToken(token), workspace, purpose, scope],
  )
  if (!key) throw forbidden()
  // All other programs go on in the name of the maker, with the rights of today.
  if (scope === DIRECTORY_SCOPE && !opensAll([scope], await findNamed(queries, workspace, key.author)))
    throw forbidden()
  return key
}

/**
 * Every program that shows a key of the workspace which the path names, if the key has this scope: for paths below
 * `/workspace-api/v1/:workspace_id/…` that do something of their own. A function that programs may call says so itself (`programs`).
 */
export function machine(scope: string, purpose: Purpose = 'api'): Rule<{ workspace_id: string }> {
  const check: Rule<{ workspace_id: string }>['check'] = (
    { workspace_id: workspace },
    { queries, origin: { token } },
  ) => openMachineKey(queries, { token, workspace, purpose, scope })
  return { needs: 'nothing', check, admit: check, ...(purpose === 'api' && { scope }) }
}
