-- The search of the whole application finds calls by their numbers, and by what colleagues have noted of them.
insert into job (name, input) select 'renewWords', '{"kinds": ["OutboundCallRun", "PbxCall"]}' where exists (select from record);
