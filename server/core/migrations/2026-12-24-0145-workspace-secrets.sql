-- What a workspace says to other services, and never to anybody here.
create table workspace_secret (
  home text not null,
  name text not null,
  secret text not null, -- sealed: see secrets.ts
  primary key (home, name)
);
