-- Files that bring deals, or properties that only the owners of customers see, are for whoever has brought them in and for managers, and so
-- are their rows.
update record set doc = doc || '{"is_closed": true}' where kind = 'CrmImport' and (
  doc->>'format' = 'RIRIDA_GROWTH_CSV_V1' or exists (
    select from record property where property.home = record.home and property.kind = 'CrmProperty'
      and property.doc->'current'->>'visibility' = 'OWNER' and record.doc->'columns' ? concat('own_', property.doc->>'key')
  )
);
update record set circle = array[['OTHERS', 'NONE'], ['ADMITS', ''], ['MANAGE', 'USER:' || lower(import.author)]] || record.circle
from record import
where import.kind = 'CrmImport' and import.doc->'is_closed' = 'true'
  and (record.id = import.id or record.kind = 'CrmImportRow' and record.parent = import.id);
