-- Odoo says now for which invoice a credit note is. For those that are known already it is asked once more.
update record set doc = doc - 'read_at' where kind = 'CrmAccountingBinding' and doc->>'read_at' is not null and exists (
  select from record note where note.home = record.home and note.kind = 'CrmAccountingResource'
    and note.doc->>'account_id' = record.doc->>'resource_id' and note.doc->>'resourceType' = 'CREDIT_NOTE'
    and note.doc->>'origin' = 'QUALIFIED_PROVIDER'
);
