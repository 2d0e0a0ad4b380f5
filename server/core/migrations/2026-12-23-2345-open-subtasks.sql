-- The number beside a list counts its tasks, and no longer what lies in them.
update record set open = false where kind = 'Task' and open and doc->>'parent_task_id' is not null;
update trash set record = jsonb_set(record, '{open}', 'false')
  where record->>'kind' = 'Task' and record->'doc'->>'parent_task_id' is not null;
