-- Lists say on which day an agreement ends where it holds, as its page does.
update record account set doc = jsonb_set(account.doc, '{periods}', (
  select jsonb_agg(period || coalesce((
    select jsonb_build_object('timezone', version.doc->'serviceTimezone') from record version
    where version.kind = 'CrmServiceAccountVersion' and version.parent = account.id
      and version.doc->'version' = period->'version'
  ), '{}') order by place)
  from jsonb_array_elements(account.doc->'periods') with ordinality each(period, place)
)) where kind = 'CrmServiceAccount' and jsonb_array_length(doc->'periods') > 0;
