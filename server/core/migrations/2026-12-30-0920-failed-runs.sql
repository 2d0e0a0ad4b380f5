-- What automations have failed to do is looked for whenever their page is read.
create index on automation_run (rule, number desc) where status in ('FAILED', 'BLOCKED', 'UNKNOWN');
