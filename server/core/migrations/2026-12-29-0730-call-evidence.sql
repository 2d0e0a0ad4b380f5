-- Not everybody who reads a ticket sees how its customer is reached: the number of a call stands with the call alone.
update record event set doc = event.doc - 'evidence' from record run
where event.kind = 'CrmServiceEvent' and run.kind = 'OutboundCallRun'
  and run.doc->>'record_id' = event.doc->>'record_id' and run.doc->>'number' = event.doc->>'evidence';
