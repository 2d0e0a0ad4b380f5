-- By these browsers know this installation: it makes them once.
create table push_keys (only_one boolean primary key default true check (only_one), public_key text not null, private_key text not null);

-- Browsers that take push messages for somebody, for as long as the session there lasts.
create table push_subscription (
  endpoint text primary key,
  session text not null references session on delete cascade,
  device text not null,
  language text not null,
  keys jsonb not null
);
create index on push_subscription (session);
