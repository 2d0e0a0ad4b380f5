-- Whoever had turned their notifications off never heard that they were asked to approve a task, and nothing went on without them.
insert into job (name, input)
select 'askReviewer', jsonb_build_object('workspace', approval.home, 'approval', approval.id)
from record approval join account on account.email = approval.doc->>'reviewer_email'
where approval.kind = 'FormApproval' and approval.doc->>'status' = 'PENDING' and approval.doc->>'task_id' <> ''
  and not exists (
    select from record where keys @> array['group_key:' || approval.id] and kind = 'InboxItem' and people = array[account.id]
  );
