create table account (
  id text primary key,
  email text not null unique, -- in lower case
  password text not null, -- only its hash
  created timestamptz(3) not null default now(),
  revision timestamptz(3) not null default now(),
  doc jsonb not null default '{}' -- what people say of themselves, and their preferences
);

create table session (
  id text primary key default gen_random_uuid()::text,
  token text not null unique, -- only its hash
  account text not null references account on delete cascade,
  address text not null,
  device text not null,
  active timestamptz(3) not null default now() -- when the person last did something
);
create index on session (account);

-- Links that let in whoever holds them, for one purpose.
create table link (
  token text primary key, -- only its hash
  purpose text not null,
  subject text not null,
  until timestamptz not null
);
create index on link (subject);

-- What failed of late, by who and from where, so that nobody can try passwords one after the other.
create table attempt (key text primary key, since timestamptz not null default now(), count int not null);
