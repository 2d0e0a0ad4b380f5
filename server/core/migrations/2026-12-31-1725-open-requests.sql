-- The open requests of customers had gone from their own pages after thirty quiet days.
insert into job (name, input)
select 'endOfPortalCase', jsonb_build_object('conversation_id', request.id, 'workspace', request.home)
from record request join record ticket on ticket.id = request.doc->>'record_id'
where request.kind = 'CrmConversation' and request.doc->>'is_theirs' = 'true' and request.doc->>'revoked_at' is null
  and (request.doc->>'expires_at')::timestamptz < now()
  and ticket.doc->>'status' not in ('RESOLVED', 'CLOSED') and ticket.doc->>'archived_at' is null;
