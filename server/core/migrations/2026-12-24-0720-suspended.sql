-- Since when the platform has closed a workspace to its people.
alter table home add column suspended timestamptz(3);
