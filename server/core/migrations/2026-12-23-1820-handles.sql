-- By this name people find somebody whose workspaces they do not share.
create table handle (
  handle text primary key, -- in small letters
  account text not null references account on delete cascade
);
create index on handle (account);
