-- Tags and statuses were open to all who edit where they belong. Now a role says so, and members keep what they could do.
update record set doc = jsonb_set(doc, '{permissions}', doc->'permissions' || '["tags.manage", "statuses.manage"]')
  where kind = 'Role' and jsonb_typeof(doc->'permissions') = 'array' and not doc->'permissions' ?| array['*', 'tags.manage']
    and coalesce(doc->>'preset', '') not in ('guest', 'intern');
