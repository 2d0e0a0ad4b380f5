-- A lead, deal, ticket or quotation finds what rules have done about it.
alter table automation_run add record text generated always as (doc->'event'->'context'->>'record_id') stored;
create index on automation_run (record, turn desc) where record is not null;
