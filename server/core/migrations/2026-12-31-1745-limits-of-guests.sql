-- Guests were signed out of everything as soon as a workspace asked that of its own people.
with limited as (
  select account.id,
    make_interval(mins => min((security.doc->>'session_duration_minutes')::int)) session_limit,
    make_interval(mins => min((security.doc->>'idle_timeout_minutes')::int)) idle_limit
  from account
  left join (
    select home, doc->>'user_id' member from record where kind = 'WorkspaceMembership' and doc->>'status' = 'active'
      and lower(trim(coalesce(doc->>'member_type', ''))) <> 'guest' and not exists (
        select from record role where role.id = record.doc->>'role_id' and role.home = record.home and role.kind = 'Role'
          and lower(trim(role.doc->>'preset')) = 'guest'
      )
  ) membership on member = account.id
  left join record security on security.home = membership.home and security.kind = 'WorkspaceSecurity'
  where account.session_limit is not null or account.idle_limit is not null
  group by account.id
)
update account set session_limit = limited.session_limit, idle_limit = limited.idle_limit
from limited where account.id = limited.id
  and (account.session_limit, account.idle_limit) is distinct from (limited.session_limit, limited.idle_limit);
