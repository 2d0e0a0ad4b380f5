import type { Queries } from '#server/core/database/database.ts'
import { waitForTurn } from '#server/core/database/waitForTurn.ts'

/**
 * Works out anew what their workspaces ask of people who sign in: of those with these memberships, or of all in these
 * workspaces. It is kept with each account, since every call goes by it.
 */
export async function refreshSignInRules(
  queries: Queries,
  { memberships = [], workspaces = [] }: { memberships?: string[]; workspaces?: string[] },
) {
  await waitForTurn(queries, 'sign-in rules') // somebody may come in just while the rules change
  await queries.query(
    `with person as (
      select doc->>'user_id' id from record where id = any($1)
      union select doc->>'user_id' from record where home = any($2) and kind = 'WorkspaceMembership'
    ), rule as (
      select person.id,
        make_interval(mins => min((security.doc->>'session_duration_minutes')::int)) session_limit,
        make_interval(mins => min((security.doc->>'idle_timeout_minutes')::int)) idle_limit,
        make_interval(days => min((security.doc->>'password_rotation_days')::int)) password_limit,
        coalesce(bool_or(security.doc->>'two_factor_policy' = 'immediate'), false) needs_code
      from person
      left join record membership on membership.kind = 'WorkspaceMembership'
        and membership.keys @> array['user_id:' || person.id] and membership.doc->>'status' = 'active'
      left join record security on security.home = membership.home and security.kind = 'WorkspaceSecurity'
      group by person.id
    )
    update account set session_limit = rule.session_limit, idle_limit = rule.idle_limit,
      password_limit = rule.password_limit, needs_code = rule.needs_code
    from rule where account.id = rule.id
      and (account.session_limit, account.idle_limit, account.password_limit, account.needs_code)
        is distinct from (rule.session_limit, rule.idle_limit, rule.password_limit, rule.needs_code)`,
    [memberships, workspaces],
  )
}
