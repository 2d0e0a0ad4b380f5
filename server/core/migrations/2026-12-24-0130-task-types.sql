-- What a task can be is kept by each workspace from now on.
insert into record (kind, id, home, parent, place, readers, author, doc)
select 'TaskType', workspace.id || '~task-type~' || value, workspace.id, workspace.id, workspace.id, array['EVERYONE'],
  workspace.author, jsonb_build_object(
    'value', value, 'name', name, 'icon', icon, 'description', '', 'is_default', category = 'Core', 'category', category
  )
from record workspace, (values
  ('task', 'Task', 'CheckSquare', 'Core'),
  ('milestone', 'Milestone', 'Target', 'Core'),
  ('account', 'Account', 'BriefcaseBusiness', 'General'),
  ('asset', 'Asset', 'FolderKanban', 'General'),
  ('document', 'Document', 'Files', 'General'),
  ('form_response', 'Form Response', 'ListChecks', 'General'),
  ('meeting_note', 'Meeting Note', 'CalendarDays', 'General')
) type (value, name, icon, category)
where workspace.kind = 'Workspace' on conflict do nothing;
