-- Tasks of the last days of a month come in short months too, and early enough for their reminders.
insert into job (name, input)
select 'renewRepeat', jsonb_build_object('workspace', home, 'rule', id) from record rule
where kind = 'RepeatRule' and doc->>'next_run' is not null and (
  doc#>'{schedule,monthDays}' @> any(array['29', '30', '31']::jsonb[])
  or exists (select from record where parent = rule.parent and kind = 'Reminder')
);
