-- What colleagues organize since somebody has left is theirs: the former organizer reads it only if they are invited.
create temporary table handed on commit drop as
  select meeting.id, people, former.id former, keeper.id keeper, meeting.doc->'member_emails' ? former.email "staysIn",
    coalesce(nullif(meeting.doc->>'series_master_id', ''), nullif(meeting.doc->>'series_id', ''), meeting.id) series
  from record meeting
  join account former on former.email = author
  join account keeper on keeper.email = meeting.doc->>'organizer_email' and keeper.id <> former.id
  where kind = 'Meeting';

update link set subject = keeper || ' ' || series from handed where purpose = 'meeting' and subject = former || ' ' || series;

update record set people = array[keeper] from handed
where kind = 'MeetingGuest' and parent = handed.id and record.people = array[former];

with recursive inside as (
  select id, id meeting from handed where not "staysIn"
  union all select record.id, meeting from inside join record on parent = inside.id
)
update record set people = array_remove(handed.people, former), revision = greatest(now(), revision + interval '1 ms')
from inside join handed on handed.id = meeting
where record.id = inside.id and record.people = handed.people;
