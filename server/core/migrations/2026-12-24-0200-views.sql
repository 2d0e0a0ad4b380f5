-- Members keep ways to look at tasks, which a role can take from them.
update record set doc = jsonb_set(doc, '{permissions}', doc->'permissions' || '["create_views"]')
  where kind = 'Role' and jsonb_typeof(doc->'permissions') = 'array' and not doc->'permissions' ?| array['*', 'create_views']
    and coalesce(doc->>'preset', '') not in ('guest', 'intern');
