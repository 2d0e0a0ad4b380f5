-- What is owed is added up over all open invoices of a workspace: an index answers that without a look at the records.
alter table record alter column listed set expression as (case kind
  when 'CrmRecord' then fields_of(doc, '{kind,title,customer_id,owner_email,team_id,archived_at,status,pipeline_id,amount,currency,
    expected_close,queue_id,priority}')
  when 'CrmAccountingResource' then case when open then fields_of(doc, '{outstanding,currency,amountUnit,dueOn,asOf}') end
end);
-- In the order of their links, which are compared with them.
create index on record (home, id) include (parent, series, listed) where kind = 'CrmAccountingResource' and open;
analyze record;
