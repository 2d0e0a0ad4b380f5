-- An address that leads to a file is found among the files of a conversation: here also what was sent before that was noted.
with named as (
  select id, lower((regexp_matches(doc->>'body_rich',
    'https?://[^\s)<>"?#]+/[^\s)<>"?#/]*\.(png|jpe?g|gif|webp|svg|pdf|txt|csv|docx?|xlsx?|pptx?|zip|mp[34]|mov|webm)(?=$|[\s)<>"?#.,!;:])',
    'gi'))[1]) ending
  from record where kind = 'ChatMessage' and doc->>'deleted_at' is null and doc->>'body_rich' ~* 'https?://'
), said as (
  select id, array_agg(distinct case
    when ending = 'mp3' then 'music'
    when ending ~ '^(png|jpe?g|gif|webp|svg|mp4|mov|webm)$' then 'media'
    else 'files'
  end) kinds
  from named group by id
)
update record set doc = jsonb_set(doc, '{shared_kinds}', to_jsonb(array(
      select jsonb_array_elements_text(coalesce(doc->'shared_kinds', '[]')) union select unnest(kinds)))),
    keys = array(select unnest(keys) union select 'shared_kinds:' || each from unnest(kinds) each)
  from said where record.kind = 'ChatMessage' and record.id = said.id;
