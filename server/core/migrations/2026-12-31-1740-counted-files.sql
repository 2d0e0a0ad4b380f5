-- Tables of tasks that only said how many files there are left an attachment of that name: "2", with nothing behind it.
update record task set doc = doc || jsonb_build_object('attachments', (
  select coalesce(jsonb_agg(file order by at), '[]')
  from jsonb_array_elements(task.doc->'attachments') with ordinality files (file, at)
  where not (file @> '{"source_import": "workspace_csv_import", "file_url": ""}' and file->>'file_name' ~ '^\d+$')
))
where kind = 'Task' and doc->'attachments' @> '[{"source_import": "workspace_csv_import", "file_url": ""}]';
