-- In a private list, a private arrangement was there for all its people, and not for those alone who were invited to it.
update record set doc = doc || '{"inherit_access": false}'
where kind = 'View' and doc->'is_private' = 'true' and doc->>'inherit_access' is null;
