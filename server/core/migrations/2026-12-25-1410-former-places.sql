-- What was shared alone was a place until now: this goes through each workspace by and by.
insert into job (name, input)
select distinct 'leaveFormerPlaces', jsonb_build_object('workspace', home) from record where place = id and home is not null;
