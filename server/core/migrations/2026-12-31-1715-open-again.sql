-- What was private, as a list, and was deleted before the folder around it, came back open to all of that folder. It is a place of its own
-- again, with all that lies in it, also where it is in the trash.
create function pg_temp.is_place(kind text, doc jsonb) returns boolean immutable language sql as $$
  select case kind
    when 'Folder' then true
    when 'List' then true
    when 'View' then doc->'is_private' = 'true'
    when 'DocumentFolder' then doc->'is_private' = 'true' or doc->'is_shared' = 'true' or doc->'inherit_access' = 'false'
  end
$$;
-- What is said of people before the record itself says something.
create function pg_temp.around(circle text[]) returns text[] immutable language sql as $$
  select circle[:coalesce(
    (select min(at) - 1 from generate_subscripts(circle, 1) at where circle[at][1] = 'OTHERS'), array_length(circle, 1)
  )]
$$;

create temp table fallen as
select null item, null::timestamptz until, id, kind, home, partner, place, circle, author, doc from record
where kind in ('Folder', 'List', 'View', 'DocumentFolder', 'TrashItem') and place <> id
union all
select item, until, each.id, kind, home, partner, place, circle, author, doc
from trash, jsonb_populate_record(null::public.record, record) each
where record->>'kind' in ('Folder', 'List', 'View', 'DocumentFolder', 'TrashItem') and record->>'place' <> trash.id;
delete from fallen where case kind
  when 'TrashItem' then pg_temp.is_place(doc->>'original_entity', doc->'original_data')
  else pg_temp.is_place(kind, doc)
end is not true;
create index on fallen (id);

create temp table inside as
with recursive inside as (
  select item, id root, place, circle, id from fallen
  union all
  select inside.item, root, inside.place, inside.circle, each.id from inside, lateral (
    select id from record where inside.item is null and parent = inside.id and place = inside.place
    union all
    select id from trash where item = inside.item and record->>'parent' = inside.id and record->>'place' = inside.place
  ) each where not exists (select from fallen where fallen.id = each.id)
) select item, id, root, pg_temp.around(circle) around, coalesce(array_length(circle, 1), 0) + 1 own from inside;

update record set place = root, circle = nullif(around || circle[own:], '{}') from inside where item is null and record.id = inside.id;
update trash set record = trash.record || jsonb_build_object('place', root, 'circle', nullif(around || each.circle[own:], '{}'))
from inside, trash same, jsonb_populate_record(null::public.record, same.record) each
where trash.item = inside.item and trash.id = inside.id and same.id = trash.id;
update record set doc = doc || (
  select coalesce(jsonb_object_agg(key, value), '{}') from jsonb_each(doc->'original_data')
  where key in ('is_private', 'member_emails', 'denied_member_emails', 'inherit_access')
) where kind = 'TrashItem' and id in (select id from fallen where item is null);

-- What was granted there was lost, but for what it had said of people. Where something was granted anew since, that is gone too: of the others
-- nobody knows how far they got, and they read it.
create temp table known as
select parent id, concat_ws(':', doc->>'principal_type', doc->>'principal_id') who
from record where kind = 'EntityAccess' and parent in (select id from fallen)
union all
select record->>'parent', concat_ws(':', record->'doc'->>'principal_type', record->'doc'->>'principal_id')
from trash where record->>'kind' = 'EntityAccess' and (item, record->>'parent') in (select item, id from fallen);
create temp table granted as
select item, until, gen_random_uuid()::text id, jsonb_build_object(
  'entity_type', kind, 'entity_id', id, 'access_level', level, 'principal_type', split_part(who, ':', 1),
  'principal_id', substr(who, strpos(who, ':') + 1),
  'source', case kind when 'List' then 'direct_list_share' when 'Folder' then 'direct_folder_share' else 'direct_resource_share' end
) doc, id place, home, partner, author from fallen, lateral (
  select circle[at][1] level, circle[at][2] who from generate_subscripts(circle, 1) at
  where circle[at][1] in ('VIEW', 'COMMENT', 'EDIT', 'MANAGE', 'DENY')
  union all
  select 'VIEW', 'USER:' || email from jsonb_array_elements_text(
    case jsonb_typeof(doc->'member_emails') when 'array' then doc->'member_emails' else '[]' end
  ) email where email <> author and 'USER:' || email <> all(coalesce(circle, '{}')) and id in (select id from known)
) named where kind <> 'TrashItem' and not exists (select from known where known.id = fallen.id and known.who = named.who);
insert into record (kind, id, home, partner, parent, place, author, doc)
select 'EntityAccess', id, home, partner, place, place, author, doc from granted where item is null;
insert into trash (id, item, until, record)
select id, item, until, jsonb_build_object('kind', 'EntityAccess', 'id', id, 'home', home, 'partner', partner, 'parent', place, 'place', place,
  'author', author, 'doc', doc, 'created', now(), 'revision', now(), 'updated', now())
from granted where item is not null;
drop table fallen, inside, known, granted;
drop function pg_temp.is_place, pg_temp.around;
