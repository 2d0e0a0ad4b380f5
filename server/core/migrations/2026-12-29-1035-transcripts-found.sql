-- What was said in meetings and calls is found by its words.
insert into job (name, input) select 'renewWords', '{"kinds": ["CallTranscript"]}' where exists (select from record);
