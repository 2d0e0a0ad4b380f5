-- Timesheets show a few weeks out of years, and share out what a task pays by all the time on it.
create index on record (home, ((doc->>'start_at') collate "C"), id) where kind = 'TimeEntry';
create index on record (home, (doc->>'task_id')) where kind = 'TimeEntry';
