-- On which days rules have run on their schedules: until now that was kept for two days.
insert into automation_date (rule, task, date)
select rule, '', to_char(created at time zone 'utc', 'YYYY-MM-DD YYYY-MM-DD"T"HH24:MI:SS.MS"Z"') from automation_run
where doc->'event'->>'type' = 'schedule.due' and doc->'event'->>'actor' is null
on conflict do nothing;
