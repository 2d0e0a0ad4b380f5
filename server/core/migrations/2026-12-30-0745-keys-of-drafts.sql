-- Each look at an invoice asks for which quotation it was made: it is found among all others.
update record set keys = coalesce(keys, '{}') || ('externalId:' || (doc->>'externalId'))
where kind = 'CrmInvoiceOperation' and doc->>'externalId' is not null;
update trash set record = jsonb_set(record, '{keys}', coalesce(nullif(record->'keys', 'null'), '[]') ||
  jsonb_build_array('externalId:' || (record#>>'{doc,externalId}')))
where record->>'kind' = 'CrmInvoiceOperation' and record#>>'{doc,externalId}' is not null;
