-- Workspaces are found by the words of their names.
update record set words = concat(' ', found, ' ')
from (
  select id named, trim(regexp_replace(translate(lower(normalize(doc->>'name', NFKD)),
    'يىكةەٱı٠١٢٣٤٥٦٧٨٩۰۱۲۳۴۵۶۷۸۹ـ' || U&'\200C\200D\0300\0301\0302\0303\0306\0307\0308\030A\0327\0653\0654\0655',
    'ییکههاi01234567890123456789'), '[^[:alnum:]]+', ' ', 'g')) found
  from record where kind = 'Workspace'
) name where id = named and found > '';
