-- How often a rule has run on a day, where one row stands for the whole of it.
alter table automation_date add column if not exists runs int not null default 1;

-- Of what comes several times a day, only the runs of two days were kept. The others are known by the numbers of its runs, and can not have
-- been more than there was time for.
create temporary table often as
select id, schedule->>'startDate' start,
  greatest(1, (schedule->>'interval')::int) * case schedule->>'frequency' when 'HOURLY' then 60 else 1 end minutes
from (
  select id, doc #> '{trigger_json,schedule}' schedule from record where kind = 'AutomationRule'
  union all select id, record #> '{doc,trigger_json,schedule}' from trash where record->>'kind' = 'AutomationRule'
) rule where schedule->>'frequency' in ('HOURLY', 'MINUTELY') and schedule->>'startDate' >= '0001';
delete from automation_date using often where rule = often.id and task = '' and length(date) = 10;
insert into automation_date (rule, task, date, runs)
select often.id, '', start, former from often, lateral (
  select least(max(number), floor(extract(epoch from max(created) - start::timestamptz) / 60 / minutes) + 1)
    - (select count(*) from automation_date where rule = often.id and task = '' and date >= start) former
  from automation_run where rule = often.id
) run where former > 0;
drop table often;
