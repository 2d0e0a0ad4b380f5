-- Responses stayed with whoever had looked after them in place of the form's maker, also once the maker was back, or somebody else owned the
-- workspace.
insert into job (name, input)
select 'renewFormClearances',
  jsonb_build_object('workspace', response.home, 'emails', jsonb_agg(distinct response.doc->>'manager_email'))
from record response
join record form on form.id = response.doc->>'form_id'
join record workspace on workspace.id = response.home
left join record member on member.home = response.home and member.kind = 'WorkspaceMembership'
  and member.doc->>'user_email' = form.author and member.doc->>'status' = 'active'
where response.kind = 'FormResponse' and response.doc->>'manager_email' <> form.author
  and (member.id is not null or response.doc->>'manager_email' <> workspace.doc->>'owner_email')
group by response.home;
