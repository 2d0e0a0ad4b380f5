-- Which rules act on which events now. Every change looks here, whether or not a rule listens.
create table automation_listener (workspace text, event text, rule text, primary key (workspace, event, rule));
create index on automation_listener (rule);
insert into automation_listener select home, doc->>'event', id from record
  where kind = 'AutomationRule' and doc->'is_active' = 'true' and doc->>'approval_status' = 'APPROVED' and doc->>'event' <> '';
