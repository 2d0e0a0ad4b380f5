-- What somebody kept for themselves in a meeting, call or task that was theirs alone had gone to all its people once others came. It is theirs
-- again, also in the trash. If they have no account any more, nobody reads it.
create function pg_temp.keeper(own public.record, around jsonb) returns text[] stable language sql as $$
  select array(
    select id from account where email = case own.kind when 'MeetingGuest' then around->>'organizer_email' else own.author end
  )
$$;
create temp table astray as
select own.id, own.kind, own.parent, own.doc, keeper
from record own join record around on around.id = own.parent, pg_temp.keeper(own, around.doc) keeper
where own.kind in ('MeetingGuest', 'MeetingPreparation', 'MeetingSummary', 'HiddenComment', 'CommentThreadVisit')
  and own.people is distinct from keeper;
-- Some guests have left their address once more since.
delete from record using astray, record again where record.id = astray.id and astray.kind = 'MeetingGuest'
  and again.parent = astray.parent and again.kind = 'MeetingGuest' and again.id <> astray.id and again.doc = astray.doc and again.people = keeper;
update record set people = keeper, place = null from astray where record.id = astray.id;
drop table astray;

update trash set record = trash.record || jsonb_build_object('people', keeper, 'place', null)
from trash around, trash same, jsonb_populate_record(null::public.record, same.record) own, pg_temp.keeper(own, around.record->'doc') keeper
where same.id = trash.id and around.id = own.parent
  and same.record->>'kind' in ('MeetingGuest', 'MeetingPreparation', 'MeetingSummary', 'HiddenComment', 'CommentThreadVisit')
  and own.people is distinct from keeper;
drop function pg_temp.keeper;
