-- On which days rules have run on their schedules, by the clocks of each. Until now their instants were kept for two days, and the newest
-- 200 runs. As many days before these stand in for those that are gone, so that a rule ends after as many runs as it should. There is no
-- year 0, though somebody may have sent a rule that starts then.
with schedule as (
  select id, (schedule->>'startDate')::date start, coalesce(zone.name, 'UTC') zone from (
    select id, doc #> '{trigger_json,schedule}' schedule from record where kind = 'AutomationRule'
    union all select id, record #> '{doc,trigger_json,schedule}' from trash where record->>'kind' = 'AutomationRule'
  ) rule left join pg_timezone_names zone on zone.name = schedule->>'timezone' where schedule->>'startDate' >= '0001'
), noted as (
  update automation_date set date = to_char(date::timestamptz at time zone zone, 'YYYY-MM-DD ') || date
  from schedule where rule = id and task = '' and date like '__________T%'
), run as (
  select rule, start, number, (created at time zone zone)::date as day, doc->'event'->>'type' = 'schedule.due' as is_due,
    doc->'event'->>'actor' is null as is_planned
  from automation_run join schedule on rule = schedule.id
), kept as (
  select rule, start, min(day) first, min(number) number from run group by rule, start having bool_and(is_due)
)
insert into automation_date (rule, task, date)
select rule, '', to_char(day, 'YYYY-MM-DD') from run where is_due and is_planned
union select rule, '', to_char(first - n, 'YYYY-MM-DD') from kept, generate_series(1, least(number - 1, first - start)) n
on conflict do nothing;
