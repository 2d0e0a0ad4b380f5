-- The copies in calendars that were connected until now bear these ids. Whoever connects one of them again gets the same, or all would stand
-- there twice.
create table earlier_calendar (
  account text not null references account on delete cascade,
  provider text not null,
  address text not null,
  id text not null,
  primary key (account, provider, address)
);
insert into earlier_calendar
select account.id, record.doc->>'provider', lower(record.doc->>'provider_user_email'), record.id
from record join account on account.id = record.people[1]
where record.kind = 'CalendarConnection' and record.doc->>'provider_user_email' <> ''
on conflict do nothing;
