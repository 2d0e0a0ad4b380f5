-- Every workspace begins with a dashboard of its work: this gives one to those that are there.
insert into record (kind, id, home, parent, place, author, doc)
select 'Dashboard', id || '~dashboard', id, id, id, author, '{"name": "Work"}' from record where kind = 'Workspace'
on conflict do nothing;
insert into record (kind, id, home, parent, place, author, created, doc)
select 'DashboardWidget', id || '~dashboard-' || field, id, id || '~dashboard', id, author, now() + at * interval '1 ms', jsonb_build_object(
  'dashboard_id', id || '~dashboard', 'type', type, 'title', title, 'query_json', jsonb_build_object(
    'entity', 'TASK', 'metric', '{"type": "COUNT"}'::jsonb, 'groupBy', jsonb_build_array(jsonb_build_object('field', field)), 'status', 'open'))
from record, (values
  (1, 'assignee_emails', 'Tasks by person', 'BAR_CHART'),
  (2, 'priority', 'Tasks by priority', 'PIE_CHART'),
  (3, 'status', 'Tasks by status', 'PIE_CHART')) widget (at, field, title, type)
where kind = 'Workspace'
on conflict do nothing;
insert into job (name, input) select 'renewWords', '{"kinds": ["Dashboard"]}' where exists (select from record);
