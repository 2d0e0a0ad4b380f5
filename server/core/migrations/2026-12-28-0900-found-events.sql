-- Events of outside calendars are found by their words.
create function pg_temp.words_of(texts text) returns text language sql immutable as $$
  select coalesce(' ' || nullif(trim(regexp_replace(translate(lower(normalize(texts, NFKD)),
    'يىكةەٱı٠١٢٣٤٥٦٧٨٩۰۱۲۳۴۵۶۷۸۹ـ' || U&'\200C\200D\0300\0301\0302\0303\0306\0307\0308\030A\0327\0653\0654\0655',
    'ییکههاi01234567890123456789'), '[^[:alnum:]]+', ' ', 'g')), '') || ' ', '')
$$;
update record set words = nullif(concat(pg_temp.words_of(doc->>'title'), E'\n',
  pg_temp.words_of(concat(left(doc->>'location', 500), ' ', left(doc->>'agenda', 500)))), E'\n')
where kind = 'CalendarExternalEvent' and coalesce(doc->>'status', '') <> 'deleted' and coalesce(doc->>'ririda_event_id', '') = '';
