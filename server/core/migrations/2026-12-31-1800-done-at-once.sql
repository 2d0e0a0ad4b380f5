-- What was done when somebody wrote it down was done since then: the figures of its day left it out.
update record set doc = doc || jsonb_build_object('completed_at', to_char(created at time zone 'UTC', 'YYYY-MM-DD"T"HH24:MI:SS.MS"Z"'))
where kind = 'Task' and doc->'is_completed' = 'true' and doc->>'completed_at' is null;
