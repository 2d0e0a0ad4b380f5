alter table campaign_recipient
  add column held timestamptz, -- since when their letter has not left, for the moment
  add column wait timestamptz, -- until then nobody tries again
  add column checked timestamptz(3), -- when somebody last asked what has become of it
  add column message text, -- the same in a conversation, once its reader has answered
  add column conflict jsonb; -- what the provider has said after somebody had found out something else
create index on campaign_recipient (message) where message is not null;
create index on campaign_recipient (profile);
