-- What stands in the fields of tasks has words of its own, by which people from outside find nothing that is hidden from them.
insert into job (name, input) select 'renewWords', '{"kinds": ["Task"]}' where exists (select from record);
