import { CampaignBrandForm } from '#client/crm/messaging/email-campaigns/CampaignBrandForm.tsx'
import { CampaignExperimentForm } from '#client/crm/messaging/email-campaigns/CampaignExperimentForm.tsx'
import type { RecordOf } from '#common/core/records.ts'

interface CampaignGrowthProps {
  campaign: RecordOf<'CrmCampaign'>
  canEdit: boolean
}

/** In whose name a campaign is written, and a second text to try beside the first. */
export const CampaignGrowth = (props: CampaignGrowthProps) => (
  <div className="grid max-w-[560px] gap-2xl">
    <CampaignBrandForm {...props} />
    <CampaignExperimentForm {...props} />
  </div>
)
