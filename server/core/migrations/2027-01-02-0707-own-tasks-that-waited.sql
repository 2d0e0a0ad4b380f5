-- Tasks that people keep for themselves stayed blocked when a colleague had finished what they waited for.
update record task set doc = task.doc || jsonb_build_object('blocker_count', waiting.open),
  revision = greatest(now(), task.revision + interval '1 ms')
from (
  select link.doc->>'task_id' id, count(other.id) open from record link
  left join record other on other.id = link.doc->>'depends_on_task_id' and other.kind = 'Task'
    and other.doc->'is_completed' is distinct from 'true' and other.doc->'is_archived' is distinct from 'true'
  where link.kind = 'Dependency' and link.people is not null group by 1
) waiting
where task.id = waiting.id and task.kind = 'Task' and waiting.open < (task.doc->'blocker_count')::int;
