-- What is still to be done, from the instant "due" on. While somebody does it, that is when another may take it over.
create table job (
  id text primary key default gen_random_uuid(),
  name text not null,
  input jsonb not null default '{}',
  due timestamptz not null default now(),
  attempt int not null default 0
);
create index on job (due);
