-- What lay in a personal task still counted as personal once that had gone to a list, and so did the time on it.
update record set doc = doc || '{"personal_list": false, "personal_list_owner_email": null}',
  revision = greatest(now(), revision + interval '1 ms')
where kind = 'Task' and people is null and doc->'personal_list' = 'true' and doc->>'list_id' is not null;

update record entry set doc = entry.doc || '{"is_personal": false}',
  revision = greatest(now(), entry.revision + interval '1 ms')
from record task
where entry.kind = 'TimeEntry' and entry.doc->'is_personal' = 'true'
  and task.id = entry.doc->>'task_id' and task.kind = 'Task' and task.people is null;
