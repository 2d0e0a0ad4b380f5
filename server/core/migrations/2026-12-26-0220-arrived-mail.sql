-- The mails that were taken lately, so that one which is sent again is there once.
create table arrived_mail (
  id text primary key,
  arrived timestamptz not null default now(),
  -- Its mailbox's rules have acted on it.
  judged boolean not null default false,
  -- Somebody has begun to put it into its mailbox, and may not have heard whether that has worked.
  filing boolean not null default false
);
create index on arrived_mail (arrived);

-- What is limited for each day, such as to how many people a hosted mailbox has written.
create table mail_count (
  what text not null,
  day date not null,
  number int not null,
  primary key (what, day)
);
