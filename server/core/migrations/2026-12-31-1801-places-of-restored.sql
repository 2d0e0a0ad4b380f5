-- What had come back from the trash after that in which it lay had moved said that it was in the former space or library.
update record set doc = record.doc || jsonb_build_object('space_id', folder.doc->'space_id'),
  revision = greatest(now(), record.revision + interval '1 ms')
from record folder
where record.kind = 'List' and folder.kind = 'Folder' and folder.id = record.parent
  and record.doc->>'space_id' is distinct from folder.doc->>'space_id';

update record set doc = record.doc || jsonb_build_object(
    'space_id', list.doc->'space_id', 'folder_id', coalesce(list.doc->'folder_id', 'null')
  ), revision = greatest(now(), record.revision + interval '1 ms')
from record list
where record.kind = 'Task' and list.kind = 'List' and list.id = record.series
  and (record.doc->>'space_id', record.doc->>'folder_id') is distinct from (list.doc->>'space_id', list.doc->>'folder_id');

with recursive inside as (
  select id, id library from record where kind = 'DocumentLibrary'
  union all
  select record.id, library from inside
    join record on record.parent = inside.id and record.kind in ('DocumentFolder', 'DocumentEntry')
)
update record set doc = doc || jsonb_build_object('library_id', library),
  revision = greatest(now(), revision + interval '1 ms')
from inside where record.id = inside.id and doc ? 'library_id' and doc->>'library_id' <> library;
