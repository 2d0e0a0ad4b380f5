-- Rooms whose makers have left the workspace are looked after by those who are in them.
update record set doc = record.doc || '{"has_lost_maker": true}'
from record channel
where record.kind = 'Room' and channel.id = record.doc->>'channel_id' and channel.kind = 'ChatChannel'
  and not coalesce(channel.doc->'member_emails', '[]') ? record.author;
