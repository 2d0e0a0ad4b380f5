-- Whoever corrects a response has the runs about it look again at what they have decided.
create index on automation_run ((doc->'event'->'context'->>'response_id'))
where doc->'event'->'context'->>'response_id' is not null;
