-- What has an official number stays as it is.
update record set doc = doc || jsonb_build_object('registered_revision', doc->'revision')
where kind = 'Doc' and exists (
  select from record entry where entry.home = record.home and entry.kind = 'OfficialRegistration'
    and entry.doc->>'entity' = 'Doc' and entry.doc->>'record_id' = record.id
);
