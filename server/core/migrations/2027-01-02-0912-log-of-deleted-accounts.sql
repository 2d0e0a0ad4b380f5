-- The log of the platform still named those who had deleted their account.
update record set doc = record.doc || jsonb_build_object(
  'target_name', 'Deleted person',
  'summary', regexp_replace(record.doc->>'summary', '[^[:space:]]+@[^[:space:]]*[[:alnum:]]', email)
)
from account where kind = 'OperatorAction' and record.doc->>'target_id' = account.id and email like '%@deleted.invalid';
