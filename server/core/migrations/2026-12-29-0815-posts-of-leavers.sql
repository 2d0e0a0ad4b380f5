-- Whoever has left a workspace holds no business role there, leads no unit, and is cleared for no letters.
create temporary table gone on commit drop as
  select home, doc->>'user_email' email from record where kind = 'WorkspaceMembership' and doc->>'status' = 'deactivated';

delete from record using gone
where kind = 'BusinessRoleAssignment' and record.home = gone.home and doc->>'user_email' = email;

update record set doc = doc || jsonb_build_object('hr_approver_emails', (
    select coalesce(jsonb_agg(hr), '[]') from jsonb_array_elements_text(doc->'hr_approver_emails') hr
    where not exists (select from gone where gone.home = record.id and email = hr)
  )), revision = greatest(now(), revision + interval '1 ms')
where kind = 'Workspace' and exists (select from gone where gone.home = record.id and doc->'hr_approver_emails' ? email);

update record set doc = doc || '{"headEmail": ""}', revision = greatest(now(), revision + interval '1 ms') from gone
where kind = 'OrganizationUnit' and record.home = gone.home and doc->>'headEmail' = email;

update record set doc = jsonb_set(doc, '{publication,snapshot,units}', (
    select coalesce(jsonb_agg(case when exists (
      select from gone where gone.home = record.home and email = unit->>'headEmail'
    ) then unit || '{"headEmail": ""}' else unit end order by number), '[]')
    from jsonb_array_elements(doc#>'{publication,snapshot,units}') with ordinality units (unit, number)
  )), revision = greatest(now(), revision + interval '1 ms')
where kind = 'Organization' and doc#>'{publication,snapshot,units}' is not null;

insert into job (name, input)
select 'handOverFormWork', jsonb_build_object('workspace', record.home, 'email', email)
from record join gone on gone.home = record.home where kind = 'FormOffice' and strpos(doc::text, to_json(email)::text) > 0;
