-- Keys with which programs reach a workspace. Only their hashes are kept.
create table machine_key (
  id text primary key,
  home text not null,
  purpose text not null, -- 'api', or 'scim' for whoever keeps the list of its people
  name text not null,
  scopes text[] not null,
  hash text not null unique,
  author text not null,
  created timestamptz not null default now(),
  until timestamptz,
  used timestamptz
);
create index on machine_key (home, purpose, created);

-- Where the people of a workspace show who they are.
create table workspace_sign_on (
  home text primary key,
  issuer text not null,
  client_id text not null,
  client_secret text not null -- sealed: see secrets.ts
);
