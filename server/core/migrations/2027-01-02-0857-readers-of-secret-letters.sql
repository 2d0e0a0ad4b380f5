-- Former owners, and those who had sent a letter, went on reading it when they were cleared for it no more.
insert into job (name, input)
select 'renewFormClearances', jsonb_build_object('workspace', home, 'emails', jsonb_agg(distinct email))
from record, unnest(array[doc->>'manager_email', doc->>'submitted_by']) email
where kind = 'FormResponse' and doc->'correspondence'->>'classification' in ('CONFIDENTIAL', 'SECRET') and email <> ''
group by home;
