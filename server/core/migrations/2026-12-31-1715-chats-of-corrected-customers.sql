-- Once somebody had corrected the customer of a record, its chats still belonged to the former one.
insert into job (name, input)
select distinct 'catchUpWithCustomer', jsonb_build_object(
  'workspace', about.home, 'record_id', about.id, 'from', chat.doc->>'customer_id', 'to', about.doc->>'customer_id')
from record chat join record about on about.id = chat.doc->>'record_id'
where chat.kind = 'CrmConversation' and about.kind = 'CrmRecord' and chat.doc->>'customer_id' <> about.doc->>'customer_id'
  -- These can be with somebody else who has to do with the record.
  and chat.doc->>'channel' <> 'SMS' and coalesce(chat.doc->>'merged_from', '[]') = '[]';
