-- Whoever had verified a mailbox that is hosted here once more could write from it for half a year only.
update record set doc = jsonb_set(doc, '{senderVerifiedUntil}', '"9999-12-31T00:00:00.000Z"')
where kind = 'MailboxConnection' and doc->>'provider' = 'HOSTED' and doc->>'disconnectedAt' is null
  and doc->>'senderVerifiedUntil' < '9999' and exists (
    select from record hosted where hosted.kind = 'HostedResource' and hosted.keys @> array['connectionId:' || record.id]
      and hosted.doc->>'kind' = 'MAILBOX' and hosted.doc->>'state' = 'ACTIVE'
  );

-- Forwarding was to end although the other address had been verified again in time.
update record set doc = jsonb_set(record.doc, '{forwarding,verifiedUntil}', target.doc->'senderVerifiedUntil')
from record target where record.kind = 'MailboxPolicy' and target.id = record.doc#>>'{forwarding,targetConnectionId}'
  and target.kind = 'MailboxConnection' and target.doc->>'address' = record.doc#>>'{forwarding,address}'
  and target.doc->>'disconnectedAt' is null and record.doc#>'{forwarding,isEndTold}' is null
  and record.doc#>>'{forwarding,verifiedUntil}' < target.doc->>'senderVerifiedUntil'
  and (record.doc#>>'{forwarding,verifiedUntil}')::timestamptz > now();
