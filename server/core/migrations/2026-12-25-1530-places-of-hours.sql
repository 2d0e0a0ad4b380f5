-- Time that was worked says where, so that it still counts there when its task is deleted.
update record entry
set doc = entry.doc || jsonb_strip_nulls(jsonb_build_object(
  'list_id', task.doc->'list_id', 'space_id', task.doc->'space_id', 'is_personal', task.doc->'personal_list'))
from (
  select id, doc from record where kind = 'Task'
  union all select id, record->'doc' from trash where record->>'kind' = 'Task'
) task
where entry.kind = 'TimeEntry' and task.id = entry.doc->>'task_id';
