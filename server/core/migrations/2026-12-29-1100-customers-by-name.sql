-- A workspace can have a hundred thousand customers. Lists show them by their names, which this index has in that order.
alter table record
  alter column listed set expression as (case kind
    when 'CrmRecord' then fields_of(doc, '{kind,title,customer_id,owner_email,team_id,archived_at,status,pipeline_id,amount,currency,
      expected_close,queue_id,priority}')
    when 'CrmCustomer' then fields_of(doc, '{kind,name,owner_email,archived_at,canonical_id}')
    when 'CrmAccountingResource' then case when open then fields_of(doc, '{outstanding,currency,amountUnit,dueOn,asOf}') end
  end),
  alter column listed_updated set expression as (case when kind in ('CrmRecord', 'CrmCustomer') then updated end);
create index on record (home, ((listed->'#name')::numeric), (listed->>'name' collate "und-x-icu"), id desc) where kind = 'CrmCustomer';
analyze record;
