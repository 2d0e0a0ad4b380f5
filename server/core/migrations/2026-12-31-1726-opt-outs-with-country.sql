-- Whoever wanted no messages got them again once their number had its country: it was noted of the number as it was before. Where somebody
-- has noted something of the new one since, that stays.
with stopped as (
  select distinct on (customer.id, number, consent.doc->>'channel', consent.doc->>'purpose')
    customer.id customer, number, consent.doc->>'channel' channel, consent.doc->>'purpose' purpose, consent.id consent
  from record consent
  join record customer on customer.id = consent.doc->>'customer_id' and customer.kind = 'CrmCustomer'
  cross join lateral jsonb_array_elements_text(coalesce(customer.doc->'contact_keys', '[]')) number
  where consent.kind = 'CrmConsent' and consent.doc->>'contact_key' ~ '^\d{7,}$'
    and consent.doc->>'opted_out_at' > case consent.doc->>'status' when 'OPTED_IN' then coalesce(consent.doc->>'permitted_at', '') else '' end
    and number like '+%' || ltrim(consent.doc->>'contact_key', '0')
    and length(ltrim(consent.doc->>'contact_key', '0')) > 6
  order by customer.id, number, consent.doc->>'channel', consent.doc->>'purpose', consent.doc->>'opted_out_at' desc
), missing as (
  -- Sorted together with all that is noted: to look each up would take hours where there are many of both.
  select number, max(consent) consent from (
    select * from stopped
    union all select doc->>'customer_id', doc->>'contact_key', doc->>'channel', doc->>'purpose', null from record where kind = 'CrmConsent'
  ) noted group by customer, number, channel, purpose having count(*) = count(consent)
)
insert into record (kind, id, home, partner, people, parent, place, readers, series, keys, words, author, created, doc)
select kind, gen_random_uuid(), home, partner, people, parent, place, readers, series,
  array_replace(keys, 'contact_key:' || (doc->>'contact_key'), 'contact_key:' || number),
  words, author, created, doc || jsonb_build_object('contact_key', number)
from missing join record on id = consent;
