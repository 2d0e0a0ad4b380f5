-- A code is asked for to step up, to sign in or to verify a contact, and goes where the person chooses.
delete from challenge;
alter table challenge
  add column purpose text not null,
  add column destinations jsonb not null, -- an address for each channel
  add column channel text; -- the one that the newest code took
