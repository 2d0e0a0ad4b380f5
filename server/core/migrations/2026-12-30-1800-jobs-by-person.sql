-- Finds the first jobs of each person, however many others stand before them. See jobs.ts.
create index on job (sort, coalesce(whose, ''), due) where not begun;
