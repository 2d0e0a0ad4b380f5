-- Whoever has invited people to sign by links reads at the response which of these have ended. They hear only of those that have done so lately, not
-- of all at once that nobody has signed in years.
update record set doc = doc || jsonb_build_object('escalated_at', doc->>'due_at')
where kind = 'FormAssignment' and doc->'external_signer' = 'true' and doc->>'status' = 'PENDING' and doc->>'escalated_at' is null
  and doc->>'due_at' < to_char((now() - interval '30 days') at time zone 'UTC', 'YYYY-MM-DD"T"HH24:MI:SS.MS"Z"');
