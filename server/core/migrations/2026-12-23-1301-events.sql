-- What each transaction changed, and which workspaces and people that concerns.
create table event (
  transaction xid8 not null default pg_current_xact_id(),
  stored timestamptz not null default clock_timestamp(),
  homes text[] not null,
  changes jsonb not null
);
create index on event (transaction);
