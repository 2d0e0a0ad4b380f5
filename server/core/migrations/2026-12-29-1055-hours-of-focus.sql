-- Planned focus begins by the clock that each person has now.
insert into job (name, input) select 'timeZoneChanged', jsonb_build_object('account', id) from account
where jsonb_array_length(coalesce(doc#>'{focus,settings,schedules}', '[]')) > 0;
