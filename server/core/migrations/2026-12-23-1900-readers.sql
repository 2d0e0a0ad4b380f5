-- Those whom a task names read its history too.
update record set readers = task.readers from record task
  where record.kind = 'ActivityLog' and task.id = record.parent and task.readers is not null;
