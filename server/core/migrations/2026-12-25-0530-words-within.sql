-- Tasks are also found by their checklists, their files and what stands in their fields, and comments by their files.
create function pg_temp.words_within(kind text, doc jsonb) returns text language sql as $$
  select nullif(trim(regexp_replace(translate(lower(normalize(string_agg(value #>> '{}', ' '), NFKD)),
      'يىكةەٱı٠١٢٣٤٥٦٧٨٩۰۱۲۳۴۵۶۷۸۹ـ' || U&'\200C\200D\0300\0301\0302\0303\0306\0307\0308\030A\0327\0653\0654\0655',
      'ییکههاi01234567890123456789'), '[^[:alnum:]]+', ' ', 'g')), '')
  from (
    select jsonb_path_query(doc, '$.attachments[*].keyvalue() ? (@.key == "file_name" || @.key == "title" || @.key == "caption").value')
    union select jsonb_path_query(doc, '$.action_items[*].name') where kind = 'Task'
    union select jsonb_path_query(doc, '$.action_items[*].items[*].text') where kind = 'Task'
    union select jsonb_path_query(doc, '$.custom_fields_values.*') where kind = 'Task'
  ) texts (value)
  where jsonb_typeof(value) = 'string' and length(value #>> '{}') <= 1000 and value #>> '{}' !~ '^\d{4}-\d\d-\d\d'
$$;
update record set words = concat(words, case when words like E'%\n%' then ' ' else E'\n ' end, found, ' ')
from (
  select id named, pg_temp.words_within(kind, doc) found from record
  where kind = 'Task' and doc ?| array['action_items', 'attachments', 'custom_fields_values']
    or kind = 'Comment' and doc ? 'attachments'
) texts where id = named and found is not null;
update trash set record = jsonb_set(record, '{words}',
  to_jsonb(concat(record->>'words', case when record->>'words' like E'%\n%' then ' ' else E'\n ' end, found, ' ')))
from (
  select trash.ctid place, pg_temp.words_within(record->>'kind', record->'doc') found from trash
  where record->>'kind' in ('Task', 'Comment')
) texts where trash.ctid = place and found is not null;
drop function pg_temp.words_within;
