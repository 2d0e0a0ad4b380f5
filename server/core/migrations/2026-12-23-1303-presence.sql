-- Who has the application open, and through which server process. A process that ends without a word stops renewing.
create table presence (
  account text not null references account on delete cascade,
  server text not null,
  is_open boolean not null default true,
  seen timestamptz not null default now(),
  primary key (account, server)
);
