-- The home that was closed then, as a suspended workspace was. Without one no server ran.
alter table outage add column place text;
