-- People of a partner stayed in the meetings of a workspace with which they no longer worked.
insert into job (name, input)
select distinct 'leaveMeetings', jsonb_build_object('account', account.id, 'workspace', side.id)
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
);
