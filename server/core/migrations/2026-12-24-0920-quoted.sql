-- What answers a message is found when that is deleted, and a quote of what is deleted already goes.
update record set keys = array_append(keys, 'reply_to_message_id:' || (doc->>'reply_to_message_id'))
  where kind = 'ChatMessage' and doc->>'reply_to_message_id' is not null;
update record answer set doc = answer.doc || '{"reply_quote_text": null}'
  from record message
  where answer.kind = 'ChatMessage' and answer.doc->>'reply_quote_text' is not null
    and message.kind = 'ChatMessage' and message.id = answer.doc->>'reply_to_message_id'
    and message.doc->>'deleted_at' is not null;
