-- "sort": with which others a job shares its places, see jobs.ts. Each server sets it anew for those that wait.
alter table job
  add sort text not null default 'short',
  add begun boolean not null default false, -- by a process that is at it, or has ended with it
  add crashes int not null default 0, -- how often a process has ended with it since it last got on
  add state jsonb, -- how far it is, if it notes that
  -- Where it belongs. Of the long ones each place has one at a time.
  add place text generated always as (coalesce(nullif(input->>'workspace', ''), input->>'account')) stored;
drop index job_due_idx;
create index on job (sort, due);
create index on job (due) where begun;
