-- What lists ask of many records at once: the fields that a kind names as "listed", and when it was changed. An index may look
-- into these, as they stay empty for all other kinds.

-- What has the form of a number also stands there as one, such as "#amount": to read it from a text takes longer than all else.
create function fields_of(doc jsonb, fields text[]) returns jsonb language sql immutable parallel safe as $$
  select coalesce(jsonb_object_agg(key, value) || coalesce(jsonb_object_agg('#' || key, number) filter (where number is not null), '{}'), '{}')
  from (
    select key, value, case when text ~ '^-?(0|[1-9][0-9]{0,39})([.][0-9]{1,40})?$' and jsonb_typeof(value) in ('number', 'string')
      then text::numeric end number
    from jsonb_each(doc) each, lateral (select value #>> '{}' text) read where key = any(fields)
  ) found
$$;
alter table record
  add column listed jsonb generated always as (case kind when 'CrmRecord' then fields_of(doc, '{kind,title,customer_id,owner_email,
    team_id,archived_at,status,pipeline_id,amount,currency,expected_close,queue_id,priority}') end) stored,
  add column listed_updated timestamptz(3) generated always as (case kind when 'CrmRecord' then updated end) stored;
update record set series = doc->>'stage_id' where kind = 'CrmRecord';
update trash set record = jsonb_set(record, '{series}', coalesce(record->'doc'->'stage_id', 'null')) where record->>'kind' = 'CrmRecord';
create index on record (home, series) include (id, place, created, listed, listed_updated) where kind = 'CrmRecord';
-- It has to look up what has changed since the last of these, which would be a fifth of all records.
alter table record set (autovacuum_vacuum_scale_factor = 0.05, autovacuum_vacuum_insert_scale_factor = 0.05);
analyze record; -- or PostgreSQL would not know that the new index helps
