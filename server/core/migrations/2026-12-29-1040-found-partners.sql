-- What two workspaces share is found by their names too.
insert into job (name, input) select 'renewWords', '{"kinds": ["Space"]}' where exists (select from record);
