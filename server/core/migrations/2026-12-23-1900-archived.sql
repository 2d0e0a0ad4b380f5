-- Lists show what is not archived, so that each task says whether it is.
update record set doc = doc || '{"is_archived": false}' where kind = 'Task' and doc->'is_archived' is null;
update trash set record = jsonb_set(record, '{doc,is_archived}', 'false')
  where record->>'kind' = 'Task' and record->'doc'->'is_archived' is null;
