-- Tasks that repeat come in time for their first day, and for that of what lies in them.
insert into job (name, input)
select 'renewRepeat', jsonb_build_object('workspace', home, 'rule', id) from record
where kind = 'RepeatRule' and doc->>'next_run' is not null;
