-- What is private in an open place keeps its own people when that becomes private too: "inherit_access" notes that it takes over nobody
-- from around it. Whoever made it goes on managing it, as they do in a place that is open to them.
create or replace function held(circle text[], names text[], around int, is_around_private boolean, most int) returns int
language plpgsql immutable parallel safe as $$
declare
  levels constant text[] := array['VIEW', 'COMMENT', 'EDIT', 'MANAGE'];
  rule text[];
  level int;
  others int;
  given int := 0;
  is_private boolean := false;
  is_admitted boolean := false;
  is_maker boolean := false;
  invited int := 0;
  is_member boolean := false;
  is_out boolean := false;
  is_denied boolean := false;
begin
  foreach rule slice 1 in array circle || array[['OTHERS', '']] loop
    if rule[1] = 'OTHERS' then
      if others is not null then
        around := case
          when is_denied then 0
          when is_out then invited
          when is_maker and invited = 0 and (around > 0 or is_private and others = 0 and 'MEMBERS' = any(names)) then 4
          when given > 0 then given
          when is_admitted and around = 4 then 4
          when least(around, others) > 0 and (is_around_private or not is_private) then least(around, others)
          when is_member then 3
          else 0
        end;
        is_around_private := is_around_private or is_private or others = 0;
        given := 0;
        is_private := false;
        is_admitted := false;
        is_maker := false;
        invited := 0;
        is_member := false;
        is_out := false;
        is_denied := false;
      end if;
      others := coalesce(array_position(levels, rule[2]), 0);
    elsif rule[1] = 'PRIVATE' then
      is_private := true;
    elsif rule[1] = 'ADMITS' then
      is_admitted := true;
    elsif rule[2] = any(names) then
      if rule[1] = 'MADE' then
        is_maker := true;
      elsif rule[1] = 'MEMBER' then
        is_member := true;
      elsif rule[1] = 'OUT' then
        is_out := true;
      elsif rule[1] = 'DENY' then
        is_denied := true;
      elsif rule[1] <> 'ASKS' then
        level := array_position(levels, rule[1]);
        if rule[2] ^@ 'USER:' then
          invited := greatest(invited, level);
        elsif rule[2] ^@ 'TEAM:' then
          level := least(level, most);
        end if;
        given := greatest(given, level);
      end if;
    elsif rule[1] = 'ASKS' then
      return -1;
    end if;
  end loop;
  return around;
end $$;

-- The outermost private record takes over nobody. What lies in it holds its people too.
create function without_others(circle text[]) returns text[] language plpgsql immutable parallel safe as $$
begin
  for at in 1 .. array_length(circle, 1) loop
    if circle[at][1] = 'OTHERS' and circle[at][2] = 'NONE' then
      return circle;
    elsif circle[at][1] = 'PRIVATE' then
      circle[at - 1][2] := 'NONE';
      return circle;
    end if;
  end loop;
  return circle;
end $$;

-- These open places and all that lie in them, up to the first that are there for some alone.
create function places_within(roots text[]) returns table (id text, is_closed boolean) language sql stable as $$
  with recursive place as materialized (
    select id, parent, coalesce(doc->'is_private' = 'true' or doc->'inherit_access' = 'false', false) is_closed
    from record where place = id and home in (select home from record where id = any(roots))
  ), reached as (
    select id, false is_closed from place where id = any(roots)
    union select place.id, place.is_closed from reached join place on parent = reached.id where not reached.is_closed
  ) select id, is_closed from reached
$$;

-- Notes it in the private places among them. There are a few thousand in a workspace.
create function keep_places_apart(roots text[]) returns void language sql as $$
  update record set doc = doc || '{"inherit_access": false}' from places_within(roots) found
  where record.id = found.id and is_closed and doc->'is_private' = 'true' and doc->>'inherit_access' is null
    and kind in ('Folder', 'List', 'View', 'DocumentFolder', 'TrashItem')
$$;

-- The same for all else, such as private tasks. The server does so when a place opens, closes or moves.
create function keep_apart(roots text[]) returns void language sql as $$
  select keep_places_apart(roots);
  with recursive inside as (
    select id from record
    where home in (select home from record where id = any(roots)) and circle && '{PRIVATE}'
      and kind in ('Task', 'Doc', 'Canvas', 'DocumentEntry', 'TrashItem')
      and place = any(array(select id from places_within(roots) where not is_closed))
    union select record.id from inside join record on parent = inside.id
  ), found as (select id, without_others(circle) apart from inside join record using (id) where circle is not null)
  update record set circle = apart, doc = case
    when doc->'is_private' = 'true' and kind in ('Task', 'Doc', 'Canvas', 'DocumentEntry')
      and (select count(*) from unnest(circle) word where word = 'PRIVATE') = 1 then doc || '{"inherit_access": false}'
    else doc
  end from found where record.id = found.id and circle <> apart
$$;
select keep_places_apart(array(select id from record where kind = 'Workspace'));
