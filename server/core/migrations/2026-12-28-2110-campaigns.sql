-- Everybody in a run of a campaign, in their order. A run has thousands of them, and as records they would take as many times as long.
create table campaign_recipient (
  home text not null,
  run text not null,
  nr int not null,
  customer text not null, -- the canonical profile
  kind text not null,
  name text not null,
  asks boolean not null, -- somebody has to say how they are reached, or has said so
  profile text, -- in which the number or address stands
  relationship text,
  owner text, -- whose it is, if that is somebody else
  key text, -- the number or address as it is written alike everywhere
  value text,
  reason text, -- why they get nothing
  state text, -- of the message, once it had its turn
  changed timestamptz(3),
  problem text,
  parts int,
  variant text,
  body text, -- what has left
  external text, -- what the provider calls it
  check_at timestamptz, -- when to ask next what has become of it
  checks int not null default 0,
  answered timestamptz(3),
  opted_out timestamptz(3),
  reviews jsonb, -- what people have found out of it, with their evidence
  primary key (run, nr)
);
create unique index on campaign_recipient (run, customer);
create index on campaign_recipient (home, key);
create index on campaign_recipient (customer);
create index on campaign_recipient (external) where external is not null;
create index on campaign_recipient (check_at) where check_at is not null;
