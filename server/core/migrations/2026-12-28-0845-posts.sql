-- The posts of a conversation are listed.
update record set keys = array_append(keys, 'message_type:' || (doc->>'message_type'))
  where kind = 'ChatMessage' and doc ? 'message_type';
