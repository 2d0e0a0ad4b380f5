-- The threads of a conversation are listed.
update record set doc = doc || '{"has_replies": true}', keys = array_append(keys, 'has_replies:true')
  where kind = 'ChatMessage' and doc->>'last_reply_at' is not null and doc->>'deleted_at' is null;
