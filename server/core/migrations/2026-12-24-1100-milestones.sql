-- Reports find changes of tasks by what was changed, and whether the task was done before.
update record set keys = array['field:' || (doc->>'field')] ||
    case when doc ? 'was_completed' then array['was_completed:' || (doc->>'was_completed')] else '{}' end
  where kind = 'ActivityLog';
-- Tasks hold since when they are done, and what was planned at first.
update record task set doc = task.doc || milestones from (
  select parent, jsonb_strip_nulls(jsonb_build_object(
    'completed_at', max(doc->>'task_revision') filter (where doc->'is_completed' = 'true' and doc->'was_completed' = 'false'),
    'original_due_date', (array_agg(doc->'from' order by created)
      filter (where doc->>'field' = 'due_date' and doc->>'from' is not null))[1],
    'original_estimate_minutes', (array_agg(doc->'from' order by created)
      filter (where doc->>'field' = 'time_estimate_minutes' and doc->>'from' is not null))[1]
  )) milestones
  from record where kind = 'ActivityLog' and doc->>'field' in ('status', 'list_id', 'due_date', 'time_estimate_minutes')
  group by parent
) told where task.id = told.parent and task.kind = 'Task' and milestones <> '{}';
