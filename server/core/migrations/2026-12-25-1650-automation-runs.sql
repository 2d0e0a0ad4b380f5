-- What rules have done, and what they still have to do. A rule itself never changes by that.
create table automation_run (
  id text primary key,
  turn bigint generated always as identity, -- the order in which they were caused
  workspace text not null,
  rule text not null,
  number int, -- the how manieth of its rule it is, once it has begun
  chain text not null, -- the first of all runs that have followed from each other
  status text not null,
  mode text not null,
  due timestamptz, -- when its next step can be done, if it waits for nobody
  awaits text, -- the answer for which it waits
  call text, -- it has to ask a service outside: "waits", "long", or the job that does so just now
  held boolean not null default false, -- its rule is paused
  created timestamptz(3) not null default now(),
  ended timestamptz(3),
  doc jsonb not null -- a RunState
);
create index on automation_run (workspace, due, turn) where due is not null and not held;
create index on automation_run (workspace, turn) where number is null;
create index on automation_run (workspace, turn) where call is not null;
create index on automation_run (call) where call is not null;
create index on automation_run (awaits) where awaits is not null;
create index on automation_run (rule, number desc);
create index on automation_run (chain);

-- Which dates of tasks a rule has already acted on.
create table automation_date (
  rule text not null,
  task text not null,
  moment text not null, -- "2026-12-25", with what of it was reached
  primary key (task, rule, moment)
);
create index on automation_date (rule);

-- They go with their rule, in whichever way that goes for good.
create function forget_automation() returns trigger language plpgsql as $$
begin
  delete from automation_run using gone where automation_run.rule = gone.id
    and not exists (select from record where id = gone.id) and not exists (select from trash where id = gone.id);
  delete from automation_date using gone where (automation_date.task = gone.id or automation_date.rule = gone.id)
    and not exists (select from record where id = gone.id) and not exists (select from trash where id = gone.id);
  return null;
end $$;
create trigger forget_automation after delete on record referencing old table as gone
  for each statement execute function forget_automation();
create trigger forget_automation after delete on trash referencing old table as gone
  for each statement execute function forget_automation();
