-- Accounting tables with fewer columns had emptied what earlier ones brought, and customers seemed to owe nothing.
insert into job (name, sort, input, whose)
select distinct 'restoreAccountingFacts', 'long', jsonb_build_object('workspace', home, 'connection_id', doc->>'connection_id'), home
from record where kind = 'CrmAccountingResource' and doc#>>'{evidence,format}' = 'CSV' and (doc->>'observation')::int > 1;
