import type { Circle } from '#common/access/circle.ts'
import { EVERYONE, permissionPrincipals } from '#common/access/principals.ts'
import { partnerStandingOf, type Standing, standingOf } from '#common/access/standing.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { Queries } from '#server/core/database/database.ts'
import { wrongInput } from '#server/core/errors.ts'

/** A name for all who belong to a workspace, guests too, in what a record says of its readers. */
export const everyone = 'EVERYONE'

/** The same without those who are there for e-mail only. */
export const withGuests = EVERYONE

/** The same without guests, who know only of what is shared with them. */
export const members = 'MEMBERS'

/** For admins, as long as the owner lets them manage the custom fields of private places too. */
export const fieldAdmins = 'FIELD_ADMINS'

/** A name for one person, whatever they may do there. */
export const only = (account: string) => `ACCOUNT:${account}`

/** Who somebody is in a workspace, or nothing if they do not belong to it. */
export const findPerson = async (queries: Queries, account: string, workspace: string, isForLater?: boolean) =>
  (await findPeople(queries, [account], workspace, isForLater))[0]!

/** Nobody comes as, or acts in the name of, whom the platform has shut out. */
const isLetIn = `account.doc->>'status' is distinct from 'DISABLED'`

/**
 * The same for each of these accounts. Nobody belongs to a workspace while it is suspended. `isForLater`: whom the platform shuts out does, as
 * they read it once they are back.
 */
export async function findPeople(
  { query }: Queries,
  accounts: string[],
  workspace: string,
  isForLater = false,
): Promise<(Standing | null)[]> {
  const rows = await query<{
    account: string
    workspace: RecordOf<'Workspace'>
    membership: RecordOf<'WorkspaceMembership'>
    role: RecordOf<'Role'> | null
    teams: string[]
    managesFields: boolean
  }>(
    `select account.id account, workspace.doc || jsonb_build_object('id', workspace.id) workspace,
      coalesce(membership.doc, jsonb_build_object('user_email', email, 'status', 'none')) membership,
      role.doc || jsonb_build_object('id', role.id) role,
      array(select id from record where home = $2 and kind = 'Team' and doc->'member_emails' ? email) teams,
      exists (
        select from record where home = $2 and kind = 'WorkspaceSecurity'
          and doc->'advanced_permissions'->'admins_manage_private_custom_fields' = 'true'
      ) "managesFields"
    from account
    join record workspace on workspace.id = $2 and workspace.kind = 'Workspace'
    left join record membership on membership.home = $2 and membership.kind = 'WorkspaceMembership'
      and membership.keys @> array['user_id:' || account.id]
    left join record role on role.id = membership.doc->>'role_id' and role.home = $2 and role.kind = 'Role'
    where account.id = any($1) and ($3 or ${isLetIn})
      and not exists (select from home where id = $2 and suspended is not null)`,
    [accounts, workspace, isForLater],
  )
  const found = new Map(rows.map(row => [row.account, row]))
  return accounts.map(account => {
    const row = found.get(account)
    const standing = row && standingOf(row)
    if (!standing) return null
    const names = [everyone, only(account), ...permissionPrincipals(standing.permissions)]
    if (standing.standing) names.push(members)
    if (standing.standing === 'MANAGE' && row.managesFields) names.push(fieldAdmins)
    return { ...standing, principals: [...standing.principals, ...names] }
  })
}

const inForce = `('ACTIVE', 'SUSPENDED')`

/**
 * Who these accounts are in a workspace whose partner they belong to, or nothing if no interaction in force names them.
 * Members find what is meant for them by their address as such, and here only what the partner's teams may see.
 */
export async function findPartners({ query }: Queries, accounts: string[], workspace: string) {
  if (!accounts.length) return []
  const rows = await query<{
    account: string
    membership: RecordOf<'WorkspaceMembership'>
    role: RecordOf<'Role'> | null
    team: string
    isSuspended: boolean
    isMember: boolean
  }>(
    `select account.id account, membership.doc membership, role.doc || jsonb_build_object('id', role.id) role,
      team.id team, interaction.doc->>'status' = 'SUSPENDED' "isSuspended", exists (
        select from record own where own.home = $2 and own.kind = 'WorkspaceMembership'
          and own.keys @> array['user_id:' || account.id] and own.doc->>'status' = 'active'
      ) "isMember"
    from record interaction
    join record team on team.home = $2 and team.kind = 'Team' and team.doc->>'interaction_id' = interaction.id
    join account on account.id = any($1) and ${isLetIn} and team.doc->'member_emails' ? email
    join record membership on membership.kind = 'WorkspaceMembership' and membership.keys @> array['user_id:' || account.id]
      and membership.home = case interaction.home when $2 then interaction.partner else interaction.home end
    left join record role on role.id = membership.doc->>'role_id' and role.home = membership.home and role.kind = 'Role'
    where interaction.kind = 'Interaction' and (interaction.home = $2 or interaction.partner = $2)
      and interaction.doc->>'status' in ${inForce}
      and not exists (select from home where id in (interaction.home, interaction.partner) and suspended is not null)
    order by team.id`,
    [accounts, workspace],
  )
  return accounts.map(account => {
    const own = rows.filter(row => row.account === account)
    const standings = own.flatMap(({ team, ...row }) => partnerStandingOf({ ...row, teams: [team] }) ?? [])
    const [first] = standings
    if (!first) return null
    const names = new Set(standings.flatMap(({ principals }) => principals))
    const isIntern = standings.some(({ permissions }) => permissions['intern.restricted'])
    return {
      ...first,
      permissions: { ...first.permissions, 'intern.restricted': isIntern },
      isSuspended: own.every(row => row.isSuspended),
      principals: [...names].filter(name => !own[0]!.isMember || name.startsWith('TEAM:')),
    }
  })
}

/**
 * Those of these people who belong to a workspace neither themselves nor for a partner, by email. Whom the platform shuts out for a while
 * still does.
 */
export const findOutsiders = ({ query }: Queries, emails: readonly string[], workspace: string) =>
  query<{ id: string; email: string }>(
    `select id, email from account where email = any($1) and not exists (
      select from record where home = $2 and kind = 'WorkspaceMembership'
        and doc->>'user_id' = account.id and doc->>'status' = 'active'
    ) and not exists (
      select from record, jsonb_array_elements(doc->'participants') person
      where kind = 'Interaction' and (home = $2 or partner = $2) and doc->>'status' in ${inForce}
        and person->>'email' = account.email and person->>'workspace_id' <> $2
    )`,
    [emails, workspace],
  )

/** The other workspaces with which this one shares something. */
export async function findPartnerWorkspaces({ query }: Queries, workspace: string) {
  const rows = await query<{ id: string }>(
    `select distinct case home when $1 then partner else home end id from record
    where kind = 'Interaction' and (home = $1 or partner = $1) and doc->>'status' in ${inForce}`,
    [workspace],
  )
  return rows.map(({ id }) => id)
}

/** The workspaces of partners in which somebody only reads for now. */
export async function findResting(queries: Queries, account: string) {
  const rows = await queries.query<{ id: string }>(
    `with own as (
      select home from record
      where kind = 'WorkspaceMembership' and keys @> array['user_id:' || $1] and doc->>'status' = 'active'
    ), shared as (
      select partner id, doc->>'status' status from own join record using (home) where kind = 'Interaction'
      union all select record.home, doc->>'status' from own join record on partner = own.home where kind = 'Interaction'
    ) select distinct id from shared where status = 'SUSPENDED' and id not in (select home from own)`,
    [account],
  )
  // Others of their workspaces may go on with the same partner, without them.
  const standings = await Promise.all(rows.map(({ id }) => findPartners(queries, [account], id)))
  return new Set(rows.flatMap(({ id }, at) => (standings[at]![0]?.isSuspended ? id : [])))
}

/** The workspaces that somebody belongs to. */
export async function findWorkspaces({ query }: Queries, account: string) {
  const rows = await query<{ home: string }>(
    `select home from record
    where kind = 'WorkspaceMembership' and keys @> array['user_id:' || $1] and doc->>'status' = 'active'`,
    [account],
  )
  return rows.map(({ home }) => home)
}

/** Those that they have made, whether or not they still belong there. */
export async function findMadeWorkspaces({ query }: Queries, { account, email }: { account: string; email: string }) {
  const rows = await query<{ id: string }>(
    `select workspace.id from record membership join record workspace on workspace.id = membership.home
    where membership.kind = 'WorkspaceMembership' and membership.keys @> array['user_id:' || $1] and workspace.author = $2`,
    [account, email],
  )
  return rows.map(({ id }) => id)
}

/**
 * Who shares a conversation or the like with somebody, by their accounts. By their addresses: who has written in these places, who is
 * named by a task there that is open to all of them, or has written what names this person, and who else is named there.
 */
export async function findPeopleAround(
  { query }: Queries,
  { account, workspace, principals }: { account: string; workspace: string; principals: readonly string[] },
  places: string[],
) {
  const rows = await query<{ name: string }>(
    `select distinct unnest(people) name from record where people @> array[$1]
    union select distinct author from record
      where home = $2 and kind in ('Task', 'Comment', 'ChatMessage') and place = any($3)
    union select distinct replace(known, 'USER:', '') from record, unnest(readers) known
      where home = $2 and kind = 'Task' and place = any($3) and not coalesce(circle && array['PRIVATE'], false)
    union select distinct replace(known, 'USER:', '') from record, unnest(author || readers) known
      where home = $2 and kind in ('Task', 'Comment') and readers && $4`,
    [account, workspace, places, principals],
  )
  return new Set(rows.map(({ name }) => name))
}

/**
 * The people of single records that name somebody, such as shared tasks, with those who have written there or are assigned. Not all
 * of these let them in.
 */
export const findCirclesOf = (
  { query }: Queries,
  { workspace, principals }: { workspace: string; principals: readonly string[] },
) =>
  query<{ place: string; circle: Circle; named: string[] }>(
    `select place, circle, array_agg(distinct replace(known, 'USER:', '')) named from record, unnest(author || readers) known
    where home = $1 and kind in ('Task', 'Comment') and circle && $2 group by place, circle limit 1000`,
    [workspace, principals],
  )

/** The accounts that have these addresses, once each. */
export async function findAccounts({ query }: Queries, emails: string[]) {
  const wanted = new Set(emails)
  const accounts = await query<{ id: string; email: string }>('select id, email from account where email = any($1)', [
    [...wanted],
  ])
  for (const { email } of accounts) wanted.delete(email)
  if (wanted.size) throw wrongInput(`Nobody has an account with the address ${[...wanted].join(' or ')}.`)
  return accounts.map(({ id }) => id)
}
