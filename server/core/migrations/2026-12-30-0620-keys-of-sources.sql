-- Names of sources are the same with "İ" and "i": until now, "İzmir shop" was another one than "izmir shop". And an ID is found by the digits
-- that its key has got since.
create function pg_temp.key_now(key text) returns text immutable language sql as $$
  select case when key like E'% %i\u0307% %' then split_part(key, ' ', 1) || ' ' || replace(split_part(key, ' ', 2), E'i\u0307', 'i')
    || substr(key, length(split_part(key, ' ', 1) || split_part(key, ' ', 2)) + 2) else key end
$$;
update record set doc = doc || jsonb_build_object('key', pg_temp.key_now(doc->>'key')), keys = array(
  select case when name like 'key:%' then 'key:' || pg_temp.key_now(doc->>'key') else name end
  from unnest(keys) with ordinality names (name, number) order by number
) where kind in ('CrmLinkedSource', 'CrmSourceEvent')
  and (doc->>'key' like E'%i\u0307%' or not keys @> array['key:' || (doc->>'key')]);
update record set doc = doc || jsonb_build_object('keys', array(
  select pg_temp.key_now(key) from jsonb_array_elements_text(doc->'keys') with ordinality names (key, number) order by number
)), keys = array(select pg_temp.key_now(name) from unnest(keys) with ordinality names (name, number) order by number)
where kind = 'CrmImportRow' and doc->>'keys' like E'%i\u0307%';
