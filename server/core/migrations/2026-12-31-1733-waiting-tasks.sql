-- What waited for a decision when a connection ended stayed hidden from colleagues, and nobody could decide any more.
insert into job (name, input)
select 'showWaitingTasks', jsonb_build_object('workspace', home, 'interaction', id)
from record interaction where kind = 'Interaction' and doc->>'status' = 'ENDED' and exists (
  select from record shared where shared.kind = 'SharedTask' and shared.keys @> array['interaction_id:' || interaction.id]
);
