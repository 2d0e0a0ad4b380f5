-- Responses are found by who has sent them, and by what they have answered.
insert into job (name, input) select 'renewWords', '{"kinds": ["FormResponse"]}' where exists (select from record);
