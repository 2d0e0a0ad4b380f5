-- The same ID of another system is known again in whichever digits a file has it.
update record set doc = doc || jsonb_build_object('key', translate(doc->>'key', '۰۱۲۳۴۵۶۷۸۹٠١٢٣٤٥٦٧٨٩', '01234567890123456789'))
where kind in ('CrmLinkedSource', 'CrmSourceEvent') and doc->>'key' ~ '[۰-۹٠-٩]';
update record set doc = doc || jsonb_build_object(
  'keys', translate((doc->'keys')::text, '۰۱۲۳۴۵۶۷۸۹٠١٢٣٤٥٦٧٨٩', '01234567890123456789')::jsonb
) where kind = 'CrmImportRow' and (doc->'keys')::text ~ '[۰-۹٠-٩]';
