-- What lists of tasks are sorted by, or an empty text. An index may look into these: they change only when the value does.
-- It refuses rows with very long texts, so only their beginnings count.
alter table record
  add column priority text collate "C" generated always as (coalesce(left(lower(doc->>'priority'), 200), '')) stored,
  add column assignee text collate "und-x-icu" generated always as (coalesce(left(doc->>'assignee_email', 200), '')) stored,
  add column due text collate "und-x-icu" generated always as (coalesce(left(doc->>'due_date', 200), '')) stored;
create index on record (series, priority, id desc) where kind = 'Task';
create index on record (series, assignee, id desc) where kind = 'Task';
create index on record (series, due, id desc) where kind = 'Task';
analyze record; -- or PostgreSQL would not know that the new indexes help
