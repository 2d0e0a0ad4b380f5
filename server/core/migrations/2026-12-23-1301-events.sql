-- What each transaction changed, and the workspaces and people who may have to hear of it.
create table event (
  transaction xid8 not null default pg_current_xact_id(),
  stored timestamptz not null default clock_timestamp(),
  audience text[] not null,
  changes jsonb not null
);
create index on event (transaction);
