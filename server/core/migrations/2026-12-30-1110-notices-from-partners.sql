-- Notices of a partner's tasks stand under the reader's own workspace: so nobody knew them again once the two worked together no more.
update record item set doc = item.doc || jsonb_build_object('partner_workspace_id', task.home)
from record task
where item.kind = 'InboxItem' and task.kind = 'Task' and task.id = item.doc->>'task_id'
  and task.home <> item.doc->>'source_workspace_id';
