-- Whoever had turned their notifications off never heard that they were asked to approve a task, and nothing went on without them.
insert into job (name, input)
select 'askReviewer', jsonb_build_object('workspace', max(home), 'approval', approval)
from (
  select approval.home, approval.id approval, account.id account
  from record approval join account on account.email = approval.doc->>'reviewer_email'
  where approval.kind = 'FormApproval' and approval.doc->>'status' = 'PENDING' and approval.doc->>'task_id' <> ''
  -- Sorted together with all notices: to look each up would take hours where there are many of both.
  union all select null, doc->>'group_key', people[1] from record where kind = 'InboxItem'
) asked group by approval, account having count(*) = count(home);
