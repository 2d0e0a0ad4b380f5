-- Where somebody has entered a code, and is not asked for another one when they sign in.
create table device (
  token text, -- only its hash
  account text references account on delete cascade,
  until timestamptz not null,
  primary key (token, account)
);
create index on device (account);
