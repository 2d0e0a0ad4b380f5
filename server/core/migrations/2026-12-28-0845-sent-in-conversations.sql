-- What was sent stands in its conversation: see threadIdOf.ts.
update record set doc = doc || jsonb_build_object('threadId', thread), keys = coalesce(keys, '{}') || ('threadId:' || thread)
from (
  select id sent, (doc->>'connectionId') || ' ' || rtrim(translate(encode(sha256(convert_to('thread:' ||
    coalesce(doc->'references'->>0, doc->>'messageId'), 'UTF8')), 'base64'), '+/', '-_'), '=') thread
  from record where kind = 'OutgoingEmail'
) found
where id = sent and thread is not null;
