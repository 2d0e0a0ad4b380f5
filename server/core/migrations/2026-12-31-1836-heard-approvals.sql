-- Each rule hears once that a response is approved: here are those that had heard it before this was noted.
with recursive heard(rule, response) as (
  select rule, doc->'event'->'context'->>'response_id' from automation_run
  where doc->'event'->>'type' = 'form.approved' and doc->'event'->'context'->>'response_id' is not null
  union
  select rule, doc->>'corrects' from heard join record on id = response where doc->>'corrects' is not null
)
insert into automation_date (rule, task, date) select rule, response, 'form.approved' from heard on conflict do nothing;
