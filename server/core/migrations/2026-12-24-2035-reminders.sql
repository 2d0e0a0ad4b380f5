-- Reminders quote what they are about, and keep no copy of it.
update record set doc = doc || jsonb_build_object('message', '', 'quoted', jsonb_build_object('entity', entity, 'id', source))
  from (
    select id item, case when doc->>'task_id' is null then 'ChatMessage' else 'Task' end entity,
      coalesce(doc->>'task_id', substring(doc->>'url' from '[?&]message=([^&]+)')) source
    from record where kind = 'InboxItem' and doc->>'type' = 'REMINDER'
  ) reminder where record.id = item and source is not null;
update record set doc = doc || '{"title": ""}' where kind = 'Reminder' and doc->>'source_type' = 'task_comment';
