-- Whether there is still something to do, for kinds that say so. It is counted for each series on every start page, so that
-- the index holds all that decides who may count a record.
alter table record add open boolean;
update record set open = doc->'is_completed' is distinct from 'true' and doc->'is_archived' is distinct from 'true'
  where kind = 'Task';
create index on record (home, kind, series) include (place, partner, people, readers) where open;

-- What somebody has made themselves.
create index on record (home, author, kind, created desc, id desc);
