-- Why a message was not sent is said in the language of whoever reads it.
update record set doc = jsonb_set(doc, '{problem}', to_jsonb(code))
from (values
  ('The text messages of this workspace are switched off.', 'TEXTS_CLOSED'),
  ('This provider reads no texts aloud.', 'NO_VOICE'),
  ('They have not agreed to such messages.', 'NOT_AGREED'),
  ('As much has left from this line as you allow.', 'CEILING'),
  ('The service does not let us in with this key.', 'REFUSED'),
  ('The service does not answer. Please try again later.', 'UNAVAILABLE')
) known (said, code)
where kind = 'CrmMessage' and doc->>'problem' = said;
