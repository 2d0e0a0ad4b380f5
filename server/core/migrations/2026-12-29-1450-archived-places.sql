-- Whatever counts the work of a whole workspace leaves these out, which are few.
create index on record (home) include (kind, id) where kind in ('List', 'Folder', 'Space') and doc->'is_archived' = 'true';
