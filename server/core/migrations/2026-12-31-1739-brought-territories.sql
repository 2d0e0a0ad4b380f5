-- Customers who were combined had lost their stage and territory, if only the other profile had them. They get them where nobody has ever said
-- anything else, and these leave again with the separation.
with brought as (
  select distinct on (canonical.id, part.name) canonical.id canonical, operation.id operation, part.name, part.held,
    jsonb_build_object('from', profile.id, 'values', part.held) entry
  from record operation
  cross join jsonb_array_elements(operation.doc->'profiles') combined
  join record profile on profile.id = combined->>'id' and profile.home = operation.home
  join record canonical on canonical.id = operation.doc->>'canonical_id'
  cross join lateral (values
    ('lifecycle_id', jsonb_build_object('lifecycle_id', profile.doc->'lifecycle_id')),
    ('territory_id', jsonb_build_object(
      'territory_id', profile.doc->'territory_id', 'territory_owner_email', profile.doc->'territory_owner_email',
      'territory_team_id', profile.doc->'territory_team_id', 'territory_starts_on', profile.doc->'territory_starts_on',
      'territory_ends_on', profile.doc->'territory_ends_on'
    ))
  ) part (name, held)
  where operation.kind = 'CrmIdentityOperation' and operation.doc->>'action' = 'MERGE' and operation.doc->>'separation_id' is null
    and profile.doc->>'canonical_id' = canonical.id and profile.doc->>part.name is not null and not canonical.doc ? part.name
  order by canonical.id, part.name, operation.created, profile.created
), customers as (
  update record set doc = doc || held
  from (select canonical, jsonb_object_agg(field, value) held from brought, jsonb_each(held) each (field, value) group by canonical) each
  where id = canonical
)
update record set doc = doc || jsonb_build_object('brought', entries)
from (select operation, jsonb_agg(entry) entries from brought group by operation) each
where id = operation;
