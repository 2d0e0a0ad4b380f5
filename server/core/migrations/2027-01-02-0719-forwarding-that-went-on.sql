-- Forwarding that had ended began again by itself once the other mailbox was connected again. It ends for good now, but not for those who have it.
update record policy set doc = policy.doc #- '{forwarding,isEndTold}', revision = greatest(now(), policy.revision + interval '1 ms')
from record target
where policy.kind = 'MailboxPolicy' and policy.doc->'forwarding'->'isEndTold' = 'true' and target.kind = 'MailboxConnection'
  and target.id = policy.doc->'forwarding'->>'targetConnectionId' and target.doc->>'disconnectedAt' is null
  and target.doc->>'address' = policy.doc->'forwarding'->>'address'
  and (policy.doc#>>'{forwarding,verifiedUntil}')::timestamptz > now();
