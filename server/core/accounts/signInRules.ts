import type { Queries } from '#server/core/database/database.ts'
import { waitForTurn } from '#server/core/database/waitForTurn.ts'

/**
 * Whether a membership, with its role, is that of a guest: such people belong elsewhere, where they would be signed out too.
 */
const isGuest = `(lower(trim(coalesce(record.doc->>'member_type', ''))) = 'guest' or exists (
  select from record role where role.id = record.doc->>'role_id' and role.home = record.home and role.kind = 'Role'
    and lower(trim(role.doc->>'preset')) = 'guest'
))`

/**
 * Works out anew what their workspaces ask of people who sign in: of those with these memberships, or of all in the workspace.
 * It is kept with each account, since every call goes by it.
 */
export async function refreshSignInRules(queries: Queries, workspace: string, memberships?: string[]) {
  await waitForTurn(queries, `sign-in rules of ${workspace}`) // somebody may come in just while the rules change
  // And another of their workspaces may change its own: what follows has to see that.
  const people = await queries.query<{ id: string }>(
    `select id from account where id in (
      select doc->>'user_id' from record
      where home = $1 and kind = 'WorkspaceMembership' and ($2::text[] is null or id = any($2))
    ) order by id for no key update`,
    [workspace, memberships],
  )
  await queries.query(
    `with rule as (
      select person.id,
        make_interval(mins => min((security.doc->>'session_duration_minutes')::int) filter (where not is_guest)) session_limit,
        make_interval(mins => min((security.doc->>'idle_timeout_minutes')::int) filter (where not is_guest)) idle_limit,
        make_interval(days => min((security.doc->>'password_rotation_days')::int)) password_limit,
        coalesce(bool_or(security.doc->>'two_factor_policy' = 'immediate'), false) needs_code
      from unnest($1::text[]) person (id)
      left join lateral ( -- each by the index ("offset" sees to that): next to all memberships there are, many people take seconds
        select home, ${isGuest} is_guest from record where keys @> array['user_id:' || person.id]
          and kind = 'WorkspaceMembership' and doc->>'status' = 'active' offset 0
      ) membership on true
      left join record security on security.home = membership.home and security.kind = 'WorkspaceSecurity'
      group by person.id
    )
    update account set session_limit = rule.session_limit, idle_limit = rule.idle_limit,
      password_limit = rule.password_limit, needs_code = rule.needs_code
    from rule where account.id = rule.id
      and (account.session_limit, account.idle_limit, account.password_limit, account.needs_code)
        is distinct from (rule.session_limit, rule.idle_limit, rule.password_limit, rule.needs_code)`,
    [people.map(({ id }) => id)],
  )
}
