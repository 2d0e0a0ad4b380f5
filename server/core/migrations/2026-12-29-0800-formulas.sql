-- Copies of calculated fields went on counting with the fields of the place from which they came. They take the same ones of their own.
update record formula set doc = jsonb_set(formula.doc, '{config,formula,args}', (
  select jsonb_agg(coalesce((
    select jsonb_strip_nulls(jsonb_build_object('property', own.id, 'key', nullif(own.doc->>'key', '')))
    from record source join record own on own.home = source.home and own.kind = 'CustomField'
      and coalesce(nullif(own.doc->>'source_field_id', ''), own.id) = coalesce(nullif(source.doc->>'source_field_id', ''), source.id)
      and (own.id = source.id
        or own.doc->>'location_id' in (formula.doc->>'location_id', formula.doc->>'space_id', formula.home))
    where source.id = input->>'property' and source.kind = 'CustomField'
    order by own.id = source.id and own.doc->>'location_id' in (formula.doc->>'location_id', formula.doc->>'space_id', formula.home) desc,
      own.doc->>'location_id' = formula.doc->>'location_id' desc, own.doc->>'location_id' = formula.doc->>'space_id' desc, own.id = source.id desc
    limit 1
  ), input) order by at)
  from jsonb_array_elements(formula.doc#>'{config,formula,args}') with ordinality inputs (input, at)
)) where kind = 'CustomField' and jsonb_typeof(doc#>'{config,formula,args}') = 'array';
