-- Since when each message was in each of its states, for reports.
alter table campaign_recipient add column times jsonb not null default '{}';
create function note_recipient_time() returns trigger language plpgsql as $$
begin
  new.times := new.times || jsonb_build_object(new.state, now());
  return new;
end $$;
create trigger note_recipient_time before update on campaign_recipient
  for each row when (new.state is not null and new.state is distinct from old.state) execute function note_recipient_time();
