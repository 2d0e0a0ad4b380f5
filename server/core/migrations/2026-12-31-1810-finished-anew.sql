-- When a status came back to the finished ones, its tasks counted as finished on that day. They are since they have it, or one that was
-- finished too.
update record task set doc = task.doc || jsonb_build_object(
  'completed_at', to_char(coalesce(told.since, task.created) at time zone 'UTC', 'YYYY-MM-DD"T"HH24:MI:SS.MS"Z"')
) from (
  select parent, max(created) filter (where doc->>'action' = 'task.updated' and not (
    doc->'was_completed' is not distinct from doc->'is_completed'
    and (coalesce(doc->'is_completed' = 'true', false) or doc->>'field' = 'list_id')
  )) since, bool_or(doc->>'action' = 'task.created') is_whole
  from record where kind = 'ActivityLog' and (doc->>'field' in ('status', 'list_id') or doc->>'action' = 'task.created')
  group by parent
) told
where task.id = told.parent and task.kind = 'Task' and task.doc->'is_completed' = 'true'
  and (told.since is not null or told.is_whole)
  -- What was done with many at once took a while.
  and (task.doc->>'completed_at')::timestamptz > coalesce(told.since, task.created) + interval '1 hour';
