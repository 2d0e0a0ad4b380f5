-- Tasks that repeat come in time for their first day, and for that of what lies in them. They are planned one after the other, so that
-- nothing else waits behind them, and each only once.
delete from job where name = 'renewRepeat' and not begun;
insert into job (name, input, due)
select 'renewRepeat', jsonb_build_object('workspace', home, 'rule', id), now() + row_number() over () * interval '50 ms'
from record
where kind = 'RepeatRule' and doc->>'next_run' is not null;
