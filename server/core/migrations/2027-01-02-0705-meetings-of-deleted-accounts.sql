-- Meetings, calls and remote sessions still named those who had deleted their account, and showed their picture.
create temporary table called (of_kind, address, name) on commit drop as values
  ('Meeting', 'organizer_email', '{organizer_name}'::text[]), ('MeetingParticipant', 'user_email', '{display_name}'),
  ('CallParticipant', 'user_email', '{user_name}'), ('CallTranscript', 'speaker_email', '{metadata,speaker_name}'),
  ('RemoteSession', 'host_email', '{host_name}');
update record set doc = jsonb_set(record.doc - 'avatar_url', name, '"Deleted person"')
from called where kind = of_kind and record.doc->>address like '%@deleted.invalid';
update trash set record = jsonb_set(record #- '{doc,avatar_url}', '{doc}'::text[] || name, '"Deleted person"')
from called where record->>'kind' = of_kind and record->'doc'->>address like '%@deleted.invalid';
update record set doc = jsonb_set(doc, '{viewer_name}', '"Deleted person"')
where kind = 'RemoteSession' and doc->>'viewer_email' like '%@deleted.invalid';
