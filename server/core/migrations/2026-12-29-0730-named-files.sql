-- Whether something still names a file is looked up for one file alone, whenever somebody takes it out again.
create index on trash using gin ((record->'keys'));
create index on account (substring(doc->>'avatar_url' from '[0-9a-f]{64}'));
