-- How often somebody has opened a page in a workspace on one day.
create table visit (
  account text not null references account on delete cascade,
  home text not null,
  page text not null,
  day date not null default current_date,
  count int not null default 1,
  primary key (account, home, page, day)
);
