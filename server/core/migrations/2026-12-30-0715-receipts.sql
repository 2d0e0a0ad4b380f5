-- Odoo says now which money has come for an invoice. For the accounts that have paid something it is asked once more.
update record set doc = doc - 'read_at' where kind = 'CrmAccountingBinding' and doc->>'read_at' is not null and exists (
  select from record invoice where invoice.home = record.home and invoice.kind = 'CrmAccountingResource'
    and invoice.doc->>'account_id' = record.doc->>'resource_id' and invoice.doc->>'resourceType' = 'INVOICE'
    and invoice.doc->>'origin' = 'QUALIFIED_PROVIDER' and coalesce(invoice.doc->>'paid', '0') <> '0'
);
