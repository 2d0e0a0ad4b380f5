-- Connections to which customers have written are known at their service.
update record channel set doc = doc || '{"is_heard": true}'
where kind = 'CrmChannel' and exists (
  select from record conversation where conversation.kind = 'CrmConversation' and conversation.home = channel.home
    and conversation.doc->>'channel_id' = channel.id
);
