-- Whoever managed rules could once let them run as anybody. Those that run as somebody else than their writer are looked at again.
insert into job (name, input)
select 'reviewRunner', jsonb_build_object('workspace', home, 'rule', rule.id, 'writer', writer)
from record rule, lateral (
  select coalesce((
    select history.author from history where record = rule.id and changed ?| array[
      'run_as_user_email', 'conditions_json', 'actions_json'
    ] order by revision desc limit 1
  ), rule.author) writer
) last
where kind = 'AutomationRule' and doc->>'approval_status' = 'APPROVED' and writer <> ''
  and (doc->>'run_as_user_email' <> writer or doc#>>'{draft_json,run_as_user_email}' <> doc->>'last_edited_by');
