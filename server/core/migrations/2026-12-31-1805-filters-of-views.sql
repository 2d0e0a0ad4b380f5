-- Several things of which a filter speaks stood in one text, where nobody found the address of somebody who got another one.
update record view set doc = jsonb_set(doc, '{config_json,filters}', (
  select jsonb_agg(case when jsonb_typeof(filter->'value') = 'string' and filter->>'value' ~ '[,،;]'
    then jsonb_set(filter, '{value}', (
      select coalesce(jsonb_agg(btrim(part) order by place), '[]')
      from regexp_split_to_table(filter->>'value', '[,،;]') with ordinality parts (part, place) where btrim(part) <> ''
    )) else filter end order by at)
  from jsonb_array_elements(view.doc #> '{config_json,filters}') with ordinality filters (filter, at)
))
where kind = 'View' and jsonb_typeof(doc #> '{config_json,filters}') = 'array'
  and jsonb_path_exists(doc, '$.config_json.filters[*].value ? (@.type() == "string" && @ like_regex "[,،;]")');
