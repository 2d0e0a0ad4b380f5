-- A list of campaigns says of each when it went out last, however often others did since.
update record campaign set doc = campaign.doc || jsonb_build_object('last_run_id', run.id)
from (
  select distinct on (doc->>'campaign_id') id, doc->>'campaign_id' campaign from record
  where kind = 'CrmCampaignRun' and doc->>'launched_at' is not null
  order by doc->>'campaign_id', doc->>'launched_at' desc
) run where campaign.kind = 'CrmCampaign' and campaign.id = run.campaign;

-- When a message has begun to leave: people look for it at its provider by that time.
alter table campaign_recipient add left_at timestamptz(3);
