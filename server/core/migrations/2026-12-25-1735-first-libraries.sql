-- Every workspace begins with a library for its files: this gives one to those that are there.
insert into record (kind, id, home, parent, place, author, doc)
select 'DocumentLibrary', id || '~files', id, id, id || '~files', author, '{"name": "Team files"}' from record where kind = 'Workspace'
on conflict do nothing;
update home set access = access + 1;
insert into job (name, input) select 'renewWords', '{"kinds": ["DocumentLibrary"]}' where exists (select from record);
