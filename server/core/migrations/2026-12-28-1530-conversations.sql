-- The conversations of a workspace in the order in which something was written last.
create index on record (home, series desc, id desc) where kind = 'CrmConversation';

-- Until now customers only wrote on their own page, where all that is stored has arrived.
update record set doc = doc || jsonb_build_object('state', case doc->>'authorship' when 'STAFF' then 'ACCEPTED' else 'DELIVERED' end)
  where kind = 'CrmMessage' and not doc ? 'state';
update record set keys = coalesce(keys, '{}') || ('record_id:' || (doc->>'record_id')) where kind = 'CrmConversation';
with newest as (
  select distinct on (message.parent) message.parent, message.created, message.author, message.doc
  from record message where message.kind = 'CrmMessage' order by message.parent, message.created desc
)
update record set
  series = to_char(newest.created at time zone 'UTC', 'YYYY-MM-DD"T"HH24:MI:SS.MS"Z"'),
  doc = record.doc || jsonb_build_object(
    'last_at', to_char(newest.created at time zone 'UTC', 'YYYY-MM-DD"T"HH24:MI:SS.MS"Z"'),
    'last', jsonb_build_object('body', left(newest.doc->>'body', 200), 'authorship', newest.doc->>'authorship')
  )
from newest where record.id = newest.parent and record.kind = 'CrmConversation';
