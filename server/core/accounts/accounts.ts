import type { Account, PlatformStanding, Preferences, Profile } from '#common/account/session.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { FocusState } from '#common/focus/focusState.ts'
import { announceAccount } from '#server/core/accounts/announceAccount.ts'
import { forgetDevices } from '#server/core/accounts/devices.ts'
import { accountExists } from '#server/core/accounts/errors.ts'
import { isPasswordExpired } from '#server/core/accounts/passwords.ts'
import { endSessions } from '#server/core/accounts/sessions.ts'
import type { Queries } from '#server/core/database/database.ts'
import { findWorkspaces } from '#server/core/reach/people.ts'

type Doc = Profile &
  Preferences &
  Omit<PlatformStanding, 'password_expired'> &
  Pick<Account, 'active_workspace_id'> & { focus: FocusState | null }

/** An account as it is stored. */
export type StoredAccount = Doc &
  Pick<Account, 'id' | 'email' | 'password_expired' | 'has_vault'> & {
    /** A workspace wants its people to enter a code, whatever they have chosen themselves. */
    needs_code: boolean
    /** See `isEntered`. */
    is_entered: boolean
  }

const blank: Doc = {
  full_name: '',
  title: '',
  phone: '',
  location: '',
  timezone: null,
  bio: '',
  avatar_url: '',
  task_edit_reminder: null,
  language_preference: null,
  theme_mode: null,
  theme: null,
  theme_preference: null,
  color_scheme: null,
  font_size: null,
  unread_chip_color: null,
  task_view_preferences: null,
  recent_lists: [],
  device_timezone: null,
  notification_delivery: null,
  active_workspace_id: null,
  role: 'USER',
  status: 'ACTIVE',
  email_verified: false,
  verified_phone: '',
  two_factor: false,
  account_deletion: null,
  must_change_password: false,
  platform_owner: false,
  operator_role: '',
  focus: null,
}

/**
 * Whether nobody has an account yet. Servers that start together take turns here, so that one of them makes the first: the
 * others wait until its transaction is over.
 */
export async function isFirstStart({ query }: Queries) {
  await query(`select pg_advisory_xact_lock(hashtext('first start'))`)
  return (await query('select from account limit 1')).length === 0
}

/** Nobody has been in an account yet that a workspace has made: whoever comes in shows that the address is theirs. */
const isEntered = `(made_in is null or coalesce(account.doc->'email_verified' = 'true', false))`

/**
 * Makes an account. `password` is a hash, and `made_in` the workspace that wants it, if no person does. One that nobody has
 * entered is taken over by whoever has shown that the address is theirs.
 */
export async function createAccount(
  { query }: Queries,
  {
    id = crypto.randomUUID(),
    email,
    password,
    made_in,
    ...doc
  }: { id?: string; email: string; password: string; made_in?: string } & Partial<Doc>,
) {
  const [account] = await query<{ id: string }>(
    'insert into account (id, email, password, doc, made_in) values ($1, $2, $3, $4, $5) on conflict do nothing returning id',
    [id, email, password, JSON.stringify(doc), made_in],
  )
  if (account) return account.id
  const [waiting] = doc.email_verified
    ? await query<{ id: string }>(
        `update account set made_in = null where email = $1 and not ${isEntered} returning id`,
        [email],
      )
    : []
  if (!waiting) throw accountExists()
  await changePassword({ query }, waiting.id, password)
  await updateAccount({ query }, waiting.id, doc)
  return waiting.id
}

export async function findAccount({ query }: Queries, email: string) {
  const [account] = await query<{ id: string; password: string; full_name: string | null; isEntered: boolean }>(
    `select id, password, doc->>'full_name' full_name, ${isEntered} "isEntered" from account where email = $1`,
    [email],
  )
  return account
}

/** An account that this workspace has made. */
export async function findMadeAccount({ query }: Queries, id: string, workspace: string) {
  const sql = 'select email from account where id = $1 and made_in = $2'
  return (await query<{ email: string }>(sql, [id, workspace]))[0]
}

export async function readAccount(queries: Queries, id: string): Promise<StoredAccount> {
  return (await readAccounts(queries, [id]))[0]!
}

/** Nobody else changes the account until this transaction ends. */
export const lockAccount = ({ query }: Queries, id: string) =>
  query('select from account where id = $1 for no key update', [id])

/** Those of the accounts that there still are. */
export async function readAccounts({ query }: Queries, ids: string[]): Promise<StoredAccount[]> {
  const rows = await query<Omit<StoredAccount, keyof Doc> & { doc: Partial<Doc> }>(
    `select id, email, doc, needs_code, ${isEntered} is_entered, ${isPasswordExpired} password_expired,
      exists (select from vault_profile where account = id) has_vault
    from account where id = any($1)`,
    [ids],
  )
  return rows.map(({ doc, ...columns }) => ({ ...blank, ...doc, ...columns }))
}

/** On whose clock the person reads what the server tells them. */
export const timeZoneOf = ({ timezone, device_timezone }: Pick<Doc, 'timezone' | 'device_timezone'>) =>
  timezone || device_timezone

/** What people say of themselves to their colleagues. */
const publicFields = ['full_name', 'title', 'phone', 'location', 'bio', 'avatar_url'] as const
/** Whoever writes to somebody elsewhere is to know how late it is there: see `timeZoneOf`. */
const zoneFields = ['timezone', 'device_timezone'] as const
/** Where the device of somebody who has left is concerns nobody there. */
const knownZone = `coalesce(nullif(account.doc->>'timezone', ''),
  case when membership.doc->>'status' = 'active' then account.doc->>'device_timezone' end, '')`

/** Changes what people say of themselves, or their preferences. Colleagues see a new name or picture at once. */
export async function updateAccount(queries: Queries, id: string, patch: Partial<Doc>) {
  // Colleagues see that somebody has come whose account was made for them.
  const isEntrance =
    !!patch.email_verified &&
    (await queries.query(`select from account where id = $1 and not ${isEntered}`, [id])).length > 0
  await queries.query('update account set doc = doc || $2, revision = now() where id = $1', [id, JSON.stringify(patch)])
  const isPublic = isEntrance || 'status' in patch || [...publicFields, ...zoneFields].some(field => field in patch)
  await announceAccount(queries, id, isPublic ? await findWorkspaces(queries, id) : [], 'status' in patch)
}

/** Everybody who is or was in a workspace, or those of them with these addresses, as the others there see them. */
export const listColleagues = ({ query }: Queries, workspace: string, emails?: readonly string[]) =>
  query<RecordOf<'User'>>(
    `select account.id, $1 workspace_id, email,
      ${publicFields.map(field => `coalesce(account.doc->>'${field}', '') ${field}`).join()},
      ${knownZone} timezone,
      ${isEntered} has_logged_in, made_in is not distinct from $1 made_here,
      account.doc->>'status' is not distinct from 'DISABLED' is_disabled,
      email created_by, account.created created_date, account.revision updated_date, account.revision record_revision
    from record membership join account on account.id = membership.doc->>'user_id'
    where membership.home = $1 and membership.kind = 'WorkspaceMembership' ${emails ? 'and email = any($2)' : ''}`,
    [workspace, ...(emails ? [emails] : [])],
  )

/** Everybody who is in some workspace together with this person, each of them once. `except`: not counting these workspaces. */
export const listAllColleagues = ({ query }: Queries, account: string, { except = [] }: { except?: string[] } = {}) =>
  query<Pick<RecordOf<'User'>, 'id' | 'workspace_id' | 'email' | 'full_name'>>(
    `select distinct on (account.id) account.id, membership.home workspace_id, email,
      coalesce(account.doc->>'full_name', '') full_name
    from record own
    join record membership on membership.home = own.home and membership.kind = own.kind
      and membership.doc->>'status' = 'active'
    join account on account.id = membership.doc->>'user_id'
    where own.kind = 'WorkspaceMembership' and own.keys @> array['user_id:' || $1] and own.doc->>'status' = 'active'
      and own.home <> all($2)`,
    [account, except],
  )

/**
 * Whoever signed in with the old password, other than in the session `except`, has to do it again, with a code on every
 * device. `isTemporary`: somebody else knows it, so the person has to choose another one.
 */
export async function changePassword(
  queries: Queries,
  id: string,
  password: string,
  { except, isTemporary = false }: { except?: string; isTemporary?: boolean } = {},
) {
  await queries.query(
    'update account set password = $2, password_set = now(), doc = doc || $3, revision = now() where id = $1',
    [id, password, JSON.stringify({ must_change_password: isTemporary })],
  )
  await queries.query('delete from challenge where account = $1', [id])
  await queries.query('delete from link where subject = $1', [id]) // in whichever mail somebody could still choose another one
  await forgetDevices(queries, id)
  await endSessions(queries, id, { except })
}

/**
 * The same of somebody whom a person looks for by their address. Of an account that nobody has entered yet, only the workspace knows
 * that has made it: anybody can have one made in any name.
 */
export async function findPerson(queries: Queries, email: string, by: string) {
  const [[person], account] = await Promise.all([findPeople(queries, [email]), findAccount(queries, email)])
  if (!person || !account || account.isEntered) return person
  const [own, theirs] = await Promise.all([by, person.id].map(id => findWorkspaces(queries, id)))
  return own!.some(workspace => theirs!.includes(workspace)) ? person : undefined
}

/** What others see of the people who have these addresses. */
export const findPeople = ({ query }: Queries, emails: readonly string[]) =>
  query<Pick<RecordOf<'User'>, 'id' | 'email' | 'full_name' | 'avatar_url'>>(
    `select id, email, coalesce(doc->>'full_name', '') full_name, coalesce(doc->>'avatar_url', '') avatar_url
    from account where email = any($1)`,
    [emails],
  )
