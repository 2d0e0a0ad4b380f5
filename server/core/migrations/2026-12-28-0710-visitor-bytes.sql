-- How much people without an account have sent within a day, from one address or for one form.
create table visitor_bytes (key text primary key, since timestamptz not null default now(), bytes bigint not null);
