-- What is due next for tickets and leads is read in its order, however many others wait.
update record set series = doc->>'due_at' where kind = 'CrmServiceCommitment';
update trash set record = jsonb_set(record, '{series}', coalesce(record->'doc'->'due_at', 'null'))
  where record->>'kind' = 'CrmServiceCommitment';
create index on record (home, series, id desc) where kind = 'CrmServiceCommitment';
