-- When no server ran, so that nobody could come in.
create table outage (since timestamptz not null, until timestamptz not null default now());
