-- A quotation names itself what it takes the place of, so that sums leave that out.
update record set doc = doc || jsonb_build_object('replaces_id', doc->>'amends_id')
where kind = 'CrmRecord' and doc->>'kind' = 'QUOTE' and doc->>'amends_id' is not null and exists (
  select from record version where version.home = record.home and version.kind = 'CrmQuoteVersion'
    and version.doc->>'record_id' = record.id and version.doc->'version' = record.doc->'quote_version'
    and version.doc#>'{snapshot,amends,replaces}' = 'true'
);
