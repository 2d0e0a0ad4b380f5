-- A search also finds two words where somebody has written one. For that a space stands on both sides of each.
drop index record_kind_words_idx;
update record set words = translate(replace(words, E'\n', E' \n'), 'ٱ', 'ا') || ' ' where words is not null;
update trash set record = jsonb_set(record, '{words}',
    to_jsonb(translate(replace(record->>'words', E'\n', E' \n'), 'ٱ', 'ا') || ' '))
  where record->>'words' is not null;

-- Messages are also found by the names of their files, and listed by the kind of what they hold.
update record set
  doc = message.doc || jsonb_build_object('file_names', coalesce(names, '[]'), 'shared_kinds', to_jsonb(kinds)),
  keys = array(select unnest(message.keys) union select 'shared_kinds:' || unnest(kinds)),
  words = case when found > ' ' then concat(message.words, E'\n ', found, ' ') else message.words end
from record message,
  lateral (
    select jsonb_agg(name) names,
      trim(regexp_replace(translate(lower(normalize(string_agg(name, ' '), NFKD)),
        'يىكةەٱı٠١٢٣٤٥٦٧٨٩۰۱۲۳۴۵۶۷۸۹ـ' || U&'\200C\200D\0300\0301\0302\0303\0306\0307\0308\030A\0327\0653\0654\0655',
        'ییکههاi01234567890123456789'), '[^[:alnum:]]+', ' ', 'g')) found,
      array_agg(distinct case
        when name ~* '(^|[/_\s-])(voice|recording)[_\s.-]' or 'voice_note' in (file->>'attachment_kind', file->>'media_kind')
          then 'voice'
        when type ~* '^audio/' or name ~* '\.(mp3|m4a|wav|ogg|oga|opus|flac|aac)$' then 'music'
        when type ~* '^(image|video)/' or name ~* '\.(png|jpe?g|gif|webp|avif|heic|svg|mp4|mov|webm|m4v)$' then 'media'
        else 'files' end) file_kinds
    from jsonb_array_elements(coalesce(message.doc->'attachments', '[]')) file,
      lateral (select coalesce(file->>'file_name', '') name, coalesce(file->>'file_type', '') type) facts
  ) files,
  lateral (
    select coalesce(file_kinds, '{}') || case when message.doc->>'body_rich' ~* 'https?://\w' then '{links}' else '{}' end::text[] kinds
  ) shared
where record.id = message.id and message.kind = 'ChatMessage' and message.doc->'file_names' is null
  and message.doc->>'deleted_at' is null and cardinality(kinds) > 0;

create index on record using gin (kind, words gin_trgm_ops) where words is not null;
