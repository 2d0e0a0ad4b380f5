-- The people of one record, in pairs as common/access/circle.ts has them. What has none goes by its place.
alter table record add circle text[];
create index on record using gin (circle) where circle is not null;

-- How far somebody with these names gets on such a record, from 0 for nothing to 4 for MANAGE, by what they hold in the place
-- around it: reachInside of common/access/circle.ts. Or -1, if they lack a permission without which nobody reaches it. "most" is
-- how far a team takes them along.
create function held(circle text[], names text[], around int, is_around_private boolean, most int) returns int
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
          when is_maker and around > 0 and invited = 0 then 4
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
