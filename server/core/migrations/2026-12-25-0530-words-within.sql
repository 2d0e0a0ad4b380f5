-- Tasks are also found by their checklists, their files and what stands in their fields, and comments by their files.
insert into job (name, input) select 'renewWords', '{"kinds": ["Task", "Comment"]}' where exists (select from record);
