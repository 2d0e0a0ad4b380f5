-- Members connect mailboxes of their own, and send from them.
update record set doc = jsonb_set(doc, '{permissions}', doc->'permissions' || '["email.connect", "email.send"]')
  where kind = 'Role' and doc->>'preset' = 'user' and jsonb_typeof(doc->'permissions') = 'array'
    and not doc->'permissions' ?| array['*', 'email.connect', 'email.send'];
