-- What was asked about a quotation that is archived waits out of sight.
update record set doc = doc || '{"is_archived": true}' where kind = 'CrmQuoteApproval' and doc->>'state' = 'PENDING' and exists (
  select from record quotation where quotation.home = record.home and quotation.id = record.doc->>'record_id'
    and quotation.doc->>'archived_at' is not null
);
