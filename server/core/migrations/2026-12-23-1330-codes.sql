-- Somebody is asked for a code that is sent to them, to show that it is really them.
create table challenge (
  token text primary key, -- only its hash
  account text not null references account on delete cascade,
  until timestamptz not null,
  sent timestamptz, -- when the newest code was asked for
  code text -- only its hash
);
create index on challenge (account);

alter table session add column verified timestamptz; -- when the person last entered such a code
