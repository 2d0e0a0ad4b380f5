-- What lay in the trash still named those who had deleted their account, and brought their names back with it.
update trash set record = jsonb_set(record, '{doc,author_name}', '"Deleted person"')
where record->>'author' like '%@deleted.invalid' and record->'doc' ? 'author_name';
