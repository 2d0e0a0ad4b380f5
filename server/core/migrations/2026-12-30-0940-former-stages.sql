-- Stages that were taken away keep their names, for what has happened to deals in them. Those of earlier ones stand in the history.
update record pipeline set doc = doc || jsonb_build_object('former_stages', former.stages)
from (
  select record, jsonb_agg(stage order by gone desc) stages from (
    select distinct on (record, stage->>'id') record, revision gone,
      jsonb_build_object('id', stage->'id', 'name', stage->'name', 'category', stage->'category') stage
    from history cross join lateral jsonb_array_elements(changed->'stages'->'from') stage
    where jsonb_typeof(changed->'stages'->'from') = 'array'
      and not exists (
        select from record now, jsonb_array_elements(now.doc->'stages') standing
        where now.kind = 'CrmPipeline' and now.id = history.record and standing->>'id' = stage->>'id'
      )
    order by record, stage->>'id', revision desc
  ) gone group by record
) former
where pipeline.kind = 'CrmPipeline' and pipeline.id = former.record;
