-- For which date of a task a rule has acted: it does so once, also if somebody moves the date to and fro.
alter table automation_date rename moment to date;

-- The last day whose dates a rule has heard of.
create table automation_sweep (rule text primary key, day text not null);
create or replace function forget_automation() returns trigger language plpgsql as $$
begin
  delete from automation_run using gone where automation_run.rule = gone.id
    and not exists (select from record where id = gone.id) and not exists (select from trash where id = gone.id);
  delete from automation_sweep using gone where automation_sweep.rule = gone.id
    and not exists (select from record where id = gone.id) and not exists (select from trash where id = gone.id);
  delete from automation_date using gone where automation_date.rule = gone.id
    and not exists (select from record where id = gone.id) and not exists (select from trash where id = gone.id);
  delete from automation_date using gone where automation_date.task = gone.id
    and not exists (select from record where id = gone.id) and not exists (select from trash where id = gone.id);
  return null;
end $$;
