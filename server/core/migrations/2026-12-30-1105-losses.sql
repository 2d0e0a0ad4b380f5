-- Who has lost what they were given by name in a workspace, and when: see server/core/reach/losses.ts.
create table loss (
  home text not null,
  account text not null references account on delete cascade,
  way text not null, -- LEFT, PARTED or GUEST
  at timestamptz(3) not null,
  primary key (home, account, way)
);

-- Whoever is away now has lost what lies in the trash already. Guests, and those with email alone, have lost what only members have.
insert into loss
select distinct membership.home, account.id, way, now() from record membership
join account on account.id = membership.doc->>'user_id'
join record workspace on workspace.id = membership.home and workspace.kind = 'Workspace'
left join record role on role.id = membership.doc->>'role_id' and role.home = membership.home and role.kind = 'Role'
cross join (values ('LEFT'), ('GUEST')) ways (way)
where membership.kind = 'WorkspaceMembership' and (
  membership.doc->>'status' = 'deactivated'
  or way = 'GUEST' and workspace.doc->>'owner_email' <> account.email and (
    membership.doc->>'access_mode' = 'EMAIL_ONLY'
    or array[membership.doc->>'member_type', role.doc->>'role_type', role.doc->>'preset'] && array['guest', 'intern', 'interaction']
    or 'true' in (membership.doc->'permissions'->'intern.restricted', role.doc->'permissions'->'intern.restricted')
  )
);

insert into loss
select distinct side.id, account.id, 'PARTED', now()
from record interaction
cross join lateral (values (interaction.home), (interaction.partner)) side (id)
cross join lateral jsonb_array_elements(
  coalesce(interaction.doc->'former_participants', '[]')
  || case interaction.doc->>'status' when 'ENDED' then interaction.doc->'participants' else '[]' end
) person
join account on account.email = person->>'email'
where interaction.kind = 'Interaction' and person->>'workspace_id' <> side.id and not exists (
  select from record membership where membership.home = side.id and membership.kind = 'WorkspaceMembership'
    and membership.doc->>'user_id' = account.id and membership.doc->>'status' = 'active'
) and not exists (
  select from record other where other.kind = 'Interaction' and side.id in (other.home, other.partner)
    and other.doc->>'status' in ('ACTIVE', 'SUSPENDED')
    and other.doc->'participants' @> jsonb_build_array(jsonb_build_object('email', account.email))
);
