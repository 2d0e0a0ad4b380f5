-- Documents, and their folders, had left the folder they lie in when their list went into another folder or out of one.
update record set doc = record.doc || jsonb_build_object('folder_id', case above.kind when 'DocFolder' then above.id end),
  revision = greatest(now(), record.revision + interval '1 ms')
from record above
where above.id = record.parent and record.kind in ('Doc', 'DocFolder')
  and record.doc->>'folder_id' is distinct from case above.kind when 'DocFolder' then above.id end;

update trash set record = jsonb_set(
  trash.record, '{doc,folder_id}', case above.kind when 'DocFolder' then to_jsonb(above.id) else 'null' end
)
from (select id, kind from record union all select id, record->>'kind' from trash) above
where above.id = trash.record->>'parent' and trash.record->>'kind' in ('Doc', 'DocFolder');
