-- Files that arrive in parts, and those that have arrived so of late: an answer can be lost on its way.
create table upload (
  account text not null,
  id text not null, -- by which the device knows it
  key text not null, -- of the file that it becomes
  purpose text not null,
  name text not null,
  type text not null,
  size bigint, -- unknown of what is still being recorded
  received bigint not null default 0,
  changed timestamptz not null default now(),
  primary key (account, id)
);

-- Those that are here already count for no day.
alter table file add created timestamptz not null default '-infinity';
alter table file alter created set default now();
create index on file (account, created);
