-- Who has lost what they were given by name in a workspace, and when: see server/core/reach/losses.ts.
create table loss (
  home text not null,
  account text not null references account on delete cascade,
  way text not null, -- LEFT, PARTED or GUEST
  at timestamptz(3) not null,
  primary key (home, account, way)
);

-- Whoever is away now has lost what lies in the trash already.
insert into loss
select distinct home, account.id, 'LEFT', now() from record
join account on keys @> array['user_id:' || account.id]
where kind = 'WorkspaceMembership' and record.doc->>'status' = 'deactivated';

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
    and membership.keys @> array['user_id:' || account.id] and membership.doc->>'status' = 'active'
) and not exists (
  select from record other where other.kind = 'Interaction' and side.id in (other.home, other.partner)
    and other.doc->>'status' in ('ACTIVE', 'SUSPENDED')
    and other.doc->'participants' @> jsonb_build_array(jsonb_build_object('email', account.email))
);
