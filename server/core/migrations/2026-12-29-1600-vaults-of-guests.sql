-- What a workspace has, and somebody owns who has left it, is a guest there or has email alone, is closed to them until they are a member
-- again. Others who can open it look after it. Here that is done for those who were none before.
update vault_access access set until = '-infinity'
from vault_item item, account, record workspace, record membership
left join record role on role.kind = 'Role' and role.home = membership.home and role.id = membership.doc->>'role_id'
where item.id = access.item and item.owner = access.account and account.id = item.owner
  and workspace.id = item.workspace and workspace.doc->>'owner_email' <> account.email
  and membership.home = item.workspace and membership.kind = 'WorkspaceMembership'
  and membership.keys @> array['user_id:' || item.owner]
  and (
    membership.doc->>'status' <> 'active' or membership.doc->>'access_mode' = 'EMAIL_ONLY'
    or role.doc->>'preset' in ('guest', 'intern')
  );
select pass_vault_items(array(
  select item.id from vault_item item join vault_access access on access.item = item.id and access.account = item.owner
  where access.until = '-infinity'
));
delete from vault_access access using vault_item item
where item.id = access.item and access.until = '-infinity' and access.account <> item.owner;
