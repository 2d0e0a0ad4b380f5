-- Customers read the files that they have sent to the help desk whatever staff delete. Until now staff alone had a record that opens
-- them, which goes to the trash with its task: only what that one opened is opened here.
with sent as (
  select doc, keys from record where kind = 'SupportFiles' and doc->>'task_id' is not null
  union all
  select record->'doc', array(select jsonb_array_elements_text(record->'keys'))
  from trash where record->>'kind' = 'SupportFiles' and record->'doc'->>'task_id' is not null
    and jsonb_typeof(record->'keys') = 'array'
)
insert into record (kind, id, people, parent, author, doc, keys)
select distinct on (message.id) 'SupportFiles', gen_random_uuid(), array[account.id], '', account.email,
  sent.doc - 'task_id' || jsonb_build_object('reader_email', account.email), sent.keys
from sent
join record message on message.id = sent.doc->>'message_id'
join record ticket on ticket.id = message.doc->>'case_id'
join account on account.id = ticket.doc->>'requester_id'
where sent.keys <> '{}' and message.doc->>'kind' = 'SUPPORT_MESSAGE' and not exists (
  select from record known where known.kind = 'SupportFiles' and known.doc->>'message_id' = message.id
    and known.doc->>'reader_email' is not null
)
order by message.id, cardinality(sent.keys) desc;
