-- Whoever has invited somebody to sign by a link hears from now on when that ends. Those without a link any more have waited in vain.
update record set doc = doc || jsonb_build_object('due_at', to_char(coalesce(
  (select max(until) from link where purpose = 'form-signature' and subject = record.home || '/' || record.id),
  least(revision + interval '30 days', now())
) at time zone 'UTC', 'YYYY-MM-DD"T"HH24:MI:SS.MS"Z"'))
where kind = 'FormAssignment' and doc->'external_signer' = 'true' and doc->>'status' = 'PENDING';
