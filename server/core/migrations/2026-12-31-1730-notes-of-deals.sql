-- What was noted on leads goes along into the deals that these have become.
insert into job (name, input)
select distinct 'catchUpWithNotes', jsonb_build_object('workspace', lead.home, 'from', lead.id, 'to', lead.doc->>'deal_id')
from record lead join record note on note.parent = lead.id
where note.kind = 'CrmNote' and lead.kind = 'CrmRecord'
  and lead.doc->>'status' = 'CONVERTED' and lead.doc->>'deal_id' is not null;
