-- The chats and texts of leads go along into the deals that these have become.
insert into job (name, input)
select distinct 'catchUpWithDeal', jsonb_build_object('workspace', lead.home, 'from', lead.id, 'to', lead.doc->>'deal_id')
from record conversation join record lead on lead.id = conversation.doc->>'record_id'
where conversation.kind = 'CrmConversation' and lead.kind = 'CrmRecord'
  and lead.doc->>'status' = 'CONVERTED' and lead.doc->>'deal_id' is not null;
