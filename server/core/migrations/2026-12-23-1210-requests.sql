-- What people have asked for under a key of their own. It stays for ever: whoever sends the same again, however late,
-- gets the same answer. Without an answer the request was cancelled, and can never be made.
create table request (
  account text,
  key text,
  body text, -- a hash
  answer jsonb,
  created timestamptz not null default now(),
  primary key (account, key)
);
