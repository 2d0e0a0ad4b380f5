-- Whoever was a guest for a while, and is a colleague again, reads again what they had filled in or approved.
insert into job (name, input)
select 'renewFormClearances', jsonb_build_object('workspace', home, 'emails', jsonb_agg(email order by email))
from loss join account on account.id = loss.account where way = 'GUEST' group by home;
