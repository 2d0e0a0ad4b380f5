-- Campaigns that are planned, or that somebody has paused, still said what they had said when they were launched, though their text was corrected
-- since: the campaign names a later version of the same template. What has left before stays known.
update record run set doc = run.doc || jsonb_build_object(
  'template_version_id', campaign.doc->'template_version_id',
  'brand', campaign.doc->'brand',
  'former_letters', coalesce(run.doc->'former_letters', '[]') || jsonb_build_array(jsonb_build_object(
    'until', to_char(now() at time zone 'UTC', 'YYYY-MM-DD"T"HH24:MI:SS.MS"Z"'),
    'signer_email', run.doc->'signer_email',
    'template_version_id', run.doc->'template_version_id',
    'brand', run.doc->'brand'
  ))
)
from record campaign, record former, record corrected
where run.kind = 'CrmCampaignRun'
  and case run.doc->>'controlState'
    when 'ACTIVE' then (run.doc->>'notBefore')::timestamptz > now()
    when 'PAUSED' then run.doc->>'paused_for' = 'PERSON'
  end
  and campaign.id = run.doc->>'campaign_id' and campaign.doc->>'last_run_id' = run.id
  and coalesce(run.doc->>'experiment', campaign.doc->>'experiment') is null
  and former.id = run.doc->>'template_version_id' and corrected.id = campaign.doc->>'template_version_id'
  and former.doc->>'definition_id' = corrected.doc->>'definition_id'
  and (corrected.doc->>'version')::int > (former.doc->>'version')::int;
