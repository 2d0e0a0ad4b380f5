import type { AccountSummary, Member, WorkspaceSummary } from '#common/console/functions.ts'
import type { Page } from '#common/core/search.ts'
import type { Queries } from '#server/core/database/database.ts'

// What those who run the platform see of its workspaces and people: who and how many, and nothing of their work.

const pageSize = 50

interface Part {
  /** Words or parts of them. */
  text?: string
  /** The id of the last row that is known already. */
  after?: string | null
}

function toPage<Row extends { id: string }>(found: Row[]): Page<Row> {
  const rows = found.slice(0, pageSize)
  const hasMore = found.length > pageSize
  return { rows, hasMore, next: hasMore ? rows.at(-1)!.id : null }
}

const workspaceColumns = `workspace.id, workspace.doc->>'name' name, coalesce(workspace.doc->>'logo_url', '') logo_url,
  workspace.doc->>'owner_email' "ownerEmail", workspace.created "createdAt",
  case when suspended is null then 'active' else 'suspended' end status,
  (select count(*)::int from record where home = workspace.id and kind = 'WorkspaceMembership'
    and doc->>'status' = 'active') "memberCount"`

/** The newest come first. */
export async function listWorkspaces({ query }: Queries, { text = '', after = null }: Part) {
  return toPage(
    await query<Omit<WorkspaceSummary, 'isStaffWorkspace'>>(
      `select ${workspaceColumns} from home join record workspace on workspace.id = home.id and kind = 'Workspace'
      where strpos(lower(concat_ws(' ', workspace.id, doc->>'name', doc->>'owner_email')), lower($1)) > 0
        and ($2::text is null or (created, workspace.id) < (select created, id from record where id = $2))
      order by created desc, workspace.id desc limit $3`,
      [text.trim(), after, pageSize + 1],
    ),
  )
}

/** What these workspaces are called, by their ids. */
export async function nameWorkspaces({ query }: Queries, ids: readonly string[]) {
  const sql = `select id, doc->>'name' name from record where id = any($1) and kind = 'Workspace'`
  return new Map((await query<{ id: string; name: string }>(sql, [ids])).map(({ id, name }) => [id, name]))
}

export async function readWorkspaceSummary({ query }: Queries, id: string) {
  const [workspace] = await query<Omit<WorkspaceSummary, 'isStaffWorkspace'>>(
    `select ${workspaceColumns} from record workspace left join home on home.id = workspace.id
    where workspace.id = $1 and kind = 'Workspace'`,
    [id],
  )
  return workspace
}

export type ListedAccount = Omit<AccountSummary, 'canChange'>

const accountColumns = `account.id, email, coalesce(account.doc->>'full_name', '') name,
  coalesce(account.doc->>'status', 'ACTIVE') status, coalesce(account.doc->>'operator_role', '') "operatorRole"`

export async function listAccounts({ query }: Queries, { text = '', after = null }: Part) {
  return toPage(
    await query<ListedAccount>(
      `select ${accountColumns}, created "createdAt",
        (select max(active) from session where account = account.id) "lastActiveAt"
      from account where strpos(lower(concat_ws(' ', id, email, doc->>'full_name')), lower($1)) > 0
        and ($2::text is null or (created, id) < (select created, id from account where id = $2))
      order by created desc, id desc limit $3`,
      [text.trim(), after, pageSize + 1],
    ),
  )
}

export async function readAccountSummary({ query }: Queries, id: string) {
  const [account] = await query<ListedAccount>(
    `select ${accountColumns}, created "createdAt",
      (select max(active) from session where account = account.id) "lastActiveAt" from account where id = $1`,
    [id],
  )
  return account
}

/** The members of a workspace, and those who are invited. These may have no account yet. */
export async function listMembers({ query }: Queries, workspace: string, { text = '', after = null }: Part) {
  return toPage(
    await query<Omit<Member, 'user'> & { user: Omit<ListedAccount, 'createdAt' | 'lastActiveAt'> | null }>(
      `select person.id, person.doc->>'user_email' email, person.created "createdAt",
        case when person.kind = 'WorkspaceInvite' then 'invited' else person.doc->>'status' end status,
        case when person.doc->>'user_email' = workspace.doc->>'owner_email' then 'Owner' else role.doc->>'name' end "roleName",
        case when account.id is not null then jsonb_build_object('id', account.id,
          'email', email, 'name', coalesce(account.doc->>'full_name', ''),
          'status', coalesce(account.doc->>'status', 'ACTIVE'),
          'operatorRole', coalesce(account.doc->>'operator_role', '')) end "user"
      from record person
      join record workspace on workspace.id = $1
      left join account on account.id = person.doc->>'user_id'
      left join record role on role.id = person.doc->>'role_id' and role.home = $1
      where person.home = $1 and person.kind in ('WorkspaceMembership', 'WorkspaceInvite')
        and person.doc->>'user_email' is not null
        and strpos(lower(concat_ws(' ', person.doc->>'user_email', account.doc->>'full_name')), lower($2)) > 0
        and ($3::text is null or (person.created, person.id) > (select created, id from record where id = $3))
      order by person.created, person.id limit $4`,
      [workspace, text.trim(), after, pageSize + 1],
    ),
  )
}

export async function countPlatform({ query }: Queries) {
  const [counts] = await query<{ workspaces: number; suspended: number; accounts: number; activeToday: number }>(
    `select
      (select count(*)::int from home join record on record.id = home.id and kind = 'Workspace') workspaces,
      (select count(*)::int from home join record on record.id = home.id and kind = 'Workspace'
        where suspended is not null) suspended,
      (select count(*)::int from account) accounts,
      (select count(distinct account)::int from session where active > now() - interval '1 day') "activeToday"`,
  )
  return counts!
}
