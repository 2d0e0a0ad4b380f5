-- By these the few records of somebody, or those in a rare state, are found among all others.
update record set keys = coalesce(keys, '{}')
    || array_remove(array['owner_email:' || (doc->>'owner_email'), 'status:' || (doc->>'status')], null)
  where kind = 'CrmRecord';
update trash set record = jsonb_set(record, '{keys}', coalesce(nullif(record->'keys', 'null'), '[]') || to_jsonb(
    array_remove(array['owner_email:' || (record->'doc'->>'owner_email'), 'status:' || (record->'doc'->>'status')], null)
  )) where record->>'kind' = 'CrmRecord';
