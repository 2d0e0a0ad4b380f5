-- Whoever has left a workspace, or was taken off a meeting, went on reading that. They keep the calls in which they were.
insert into job (name, input)
select 'leaveMeetings', jsonb_build_object('account', account, 'workspace', workspace) from (
  select doc->>'user_id' account, home workspace from record
  where kind = 'WorkspaceMembership' and doc->>'status' = 'deactivated' and doc->>'user_id' <> ''
  union
  select account.id, coalesce(record.doc->>'source_workspace_id', '')
  from record cross join lateral jsonb_array_elements_text(record.doc->'former_emails') former join account on account.email = former
  where kind = 'Meeting' and jsonb_typeof(record.doc->'former_emails') = 'array' and people @> array[account.id]
) gone;
