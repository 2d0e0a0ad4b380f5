-- New accounts begin in the simple view. Whoever is there already keeps what they know until they choose.
insert into record (kind, id, people, author, doc, keys)
select 'SimpleView', 'simple-view~' || id || '~mode', array[id], email, '{"scope": "mode", "revision": 1, "value": false}', array['scope:mode']
from account
where not exists (select from record where kind = 'SimpleView' and people = array[account.id] and doc->>'scope' = 'mode')
on conflict do nothing;
