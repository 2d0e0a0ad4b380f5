-- A number that is written as at home lost its country when somebody changed another way to reach its customer. What it was before stands in
-- the history. Where messages to the number without a country were agreed or refused since, it stays as it is.
insert into job (name, input)
select 'restoreCountries', jsonb_build_object('workspace', home, 'customer_id', id, 'numbers', jsonb_object_agg(written, number))
from (
  select customer.home, customer.id, point->>'value' written, min(former->>'normalized_value') number
  from record customer
    cross join jsonb_path_query(customer.doc, '$.contact_points[*] ? (@.kind == "PHONE" && !(@.normalized_value starts with "+"))') point
    join history on history.record = customer.id
    cross join jsonb_path_query(history.changed, '$.contact_points.*[*] ? (@.kind == "PHONE" && @.normalized_value starts with "+")') former
  where customer.kind = 'CrmCustomer' and former->>'value' = point->>'value' and not exists (
    -- Each is read once: there can be as many as customers.
    select from (select home, unnest(keys) key from record where kind = 'CrmConsent') consent
    where consent.home = customer.home and consent.key = 'contact_key:' || (point->>'normalized_value')
  )
  group by customer.home, customer.id, written having count(distinct former->>'normalized_value') = 1
) lost group by home, id;
