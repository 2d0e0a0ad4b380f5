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

-- To how many people each hosted mailbox has written on a day.
create table hosted_sending (
  mailbox text not null,
  day date not null,
  people int not null,
  primary key (mailbox, day)
);
