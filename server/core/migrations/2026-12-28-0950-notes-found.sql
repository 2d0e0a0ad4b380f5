-- Notes on deals and tickets are found by what they say, and so are the comments on documents.
insert into job (name, input) select 'renewWords', '{"kinds": ["CrmNote", "DocComment"]}' where exists (select from record);
