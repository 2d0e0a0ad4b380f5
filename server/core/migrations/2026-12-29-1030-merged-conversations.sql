-- A conversation keeps all tickets from which it came by merging, not only the last one.
update record set doc = doc || jsonb_build_object('merged_from', jsonb_build_array(doc->>'merged_from')),
  keys = coalesce(keys, '{}') || ('merged_from:' || (doc->>'merged_from'))
where kind = 'CrmConversation' and doc->>'merged_from' is not null;
