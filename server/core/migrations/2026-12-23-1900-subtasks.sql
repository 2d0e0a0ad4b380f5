-- Tasks say how many others lie in them. From here on the server counts along.
update record set doc = record.doc || jsonb_build_object('subtask_count', counts.total, 'completed_subtask_count', counts.done)
from (
  select parent, count(*) total, count(*) filter (where doc->'is_completed' = 'true') done
  from record where kind = 'Task' and doc->'is_archived' is distinct from 'true' and doc->>'parent_task_id' is not null
  group by parent
) counts
where record.id = counts.parent and record.kind = 'Task';
