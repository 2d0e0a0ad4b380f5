-- The public keys of others as the person's devices have learned them, encrypted like all else.
alter table vault_profile add known_keys text;

-- With somebody's place in a workspace ends what they have shared of their own there, and what was shared with them. Here that is done for
-- those who were gone before.
delete from vault_access access using vault_item item
where item.id = access.item and access.account <> item.owner and exists (
  select from unnest(array[access.account, case when item.workspace is null then item.owner end]) person
  where person is not null and not exists (
    select from record where home = access.workspace and kind = 'WorkspaceMembership'
      and keys @> array['user_id:' || person] and doc->>'status' = 'active'
  )
);
