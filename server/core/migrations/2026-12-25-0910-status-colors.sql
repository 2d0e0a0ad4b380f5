-- Spaces from templates did not say which color their first and last statuses have, nor how far a task is in each.
update record set doc = jsonb_set(doc, '{statuses}', (
  select jsonb_agg(jsonb_build_object(
    'color', case step when 'done' then '#22845a' else '#6b7280' end,
    'progress', case step when 'done' then 100 when 'active' then round(100.0 * so_far / (total + 1)) else 0 end,
    'order', at - 1
  ) || status order by at)
  from (
    select status, at, status->>'group' step,
      count(*) filter (where status->>'group' = 'active') over (partition by status->'list_ids' order by at) so_far,
      count(*) filter (where status->>'group' = 'active') over (partition by status->'list_ids') total
    from jsonb_array_elements(doc->'statuses') with ordinality each (status, at)
  ) statuses
)) where kind = 'Space' and doc @? '$.statuses[*] ? (exists(@.name_tr) && !exists(@.color))';
