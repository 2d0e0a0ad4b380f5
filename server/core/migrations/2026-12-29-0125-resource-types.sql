-- There are few accounts and payments among very many invoices.
update record set keys = coalesce(keys, '{}') || concat('resourceType:', doc->>'resourceType') where kind = 'CrmAccountingResource';
