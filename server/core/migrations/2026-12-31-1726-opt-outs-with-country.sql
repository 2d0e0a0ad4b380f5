-- Whoever wanted no messages got them again once their number had its country: it was noted of the number as it was before. Where somebody
-- has noted something of the new one since, that stays.
insert into record (kind, id, home, partner, people, parent, place, readers, series, keys, words, author, created, doc)
select distinct on (customer.id, number, consent.doc->>'channel', consent.doc->>'purpose')
  consent.kind, gen_random_uuid(), consent.home, consent.partner, consent.people, consent.parent,
  consent.place, consent.readers, consent.series, array_replace(consent.keys, 'contact_key:' || (consent.doc->>'contact_key'), 'contact_key:' || number),
  consent.words, consent.author, consent.created, consent.doc || jsonb_build_object('contact_key', number)
from record consent
join record customer on customer.id = consent.doc->>'customer_id' and customer.kind = 'CrmCustomer'
cross join lateral jsonb_array_elements_text(coalesce(customer.doc->'contact_keys', '[]')) number
where consent.kind = 'CrmConsent' and consent.doc->>'contact_key' ~ '^\d{7,}$'
  and consent.doc->>'opted_out_at' > case consent.doc->>'status' when 'OPTED_IN' then coalesce(consent.doc->>'permitted_at', '') else '' end
  and number like '+%' || ltrim(consent.doc->>'contact_key', '0')
  and length(ltrim(consent.doc->>'contact_key', '0')) > 6
  and not exists (
    select from record known where known.home = consent.home and known.kind = 'CrmConsent' and known.keys @> array['contact_key:' || number]
      and known.doc->>'customer_id' = customer.id and known.doc->>'channel' = consent.doc->>'channel'
      and known.doc->>'purpose' = consent.doc->>'purpose'
  )
order by customer.id, number, consent.doc->>'channel', consent.doc->>'purpose', consent.doc->>'opted_out_at' desc;
