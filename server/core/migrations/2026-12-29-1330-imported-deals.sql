-- Files that bring deals are for whoever has brought them in and for managers, and so are their rows.
update record set circle = array[['OTHERS', 'NONE'], ['ADMITS', ''], ['MANAGE', 'USER:' || lower(import.author)]]
from record import
where import.kind = 'CrmImport' and import.doc->>'format' = 'RIRIDA_GROWTH_CSV_V1'
  and (record.id = import.id or record.kind = 'CrmImportRow' and record.parent = import.id);
