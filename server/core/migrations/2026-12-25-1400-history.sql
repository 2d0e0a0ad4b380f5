-- What writes have made of the fields whose changes a kind keeps, one row for each write: {"stage": {"from": …, "to": …}}.
create table history (
  record text not null,
  revision timestamptz(3) not null, -- that of the record from then on
  home text, -- the workspace, or nothing if the record belongs to people wherever they are
  author text not null,
  changed jsonb not null,
  cause jsonb,
  primary key (record, revision)
);

-- It goes with its record, in whichever way that goes for good. From the table to the trash and back is no such way.
create function forget_history() returns trigger language plpgsql as $$
begin
  delete from history using gone where history.record = gone.id
    and not exists (select from record where id = gone.id) and not exists (select from trash where id = gone.id);
  return null;
end $$;
create trigger forget_history after delete on record referencing old table as gone
  for each statement execute function forget_history();
create trigger forget_history after delete on trash referencing old table as gone
  for each statement execute function forget_history();
