-- In which order they were started.
alter table job add number bigint generated always as identity;
