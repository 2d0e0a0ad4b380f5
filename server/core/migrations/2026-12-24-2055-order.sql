-- What lists of tasks are sorted by, or an empty text. An index may look into these: they change only when the value does.
alter table record
  add column priority text collate "C" generated always as (coalesce(lower(doc->>'priority'), '')) stored,
  add column assignee text collate "und-x-icu" generated always as (coalesce(doc->>'assignee_email', '')) stored,
  add column due text collate "und-x-icu" generated always as (coalesce(doc->>'due_date', '')) stored;
create index on record (series, priority, id desc) where kind = 'Task';
create index on record (series, assignee, id desc) where kind = 'Task';
create index on record (series, due, id desc) where kind = 'Task';
analyze record; -- or PostgreSQL would not know that the new indexes help
