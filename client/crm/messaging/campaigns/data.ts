import { callable } from '#client/core/data/serverFunctions.ts'
import { createCrmDialog } from '#client/crm/foundation/shared/createCrmDialog.tsx'
import type { CampaignView } from '#client/crm/messaging/campaigns/CampaignView.ts'
import type { RecordOf } from '#common/core/records.ts'
import * as functions from '#common/crm/messaging/campaigns/functions.ts'

export const {
  archiveCampaign,
  checkCampaignMessage,
  chooseContact,
  controlRun,
  excludeRecipient,
  launchRun,
  listContactOptions,
  listRecipientsOfRun,
  noteAudienceConsent,
  readCampaignMessage,
  reviewAudience,
  reviewCampaignMessage,
  reviewResumption,
  saveCampaign,
  shareCampaign,
} = callable(functions)

type Campaign = RecordOf<'CrmCampaign'>

export const openCampaignEditor = createCrmDialog<{
  view: CampaignView
  current?: Campaign
  onSaved?: (campaign: Campaign) => void
}>(() => import('#client/crm/messaging/campaigns/CampaignDefinitionEditor.tsx'))

export const openCampaignAccess = createCrmDialog<{ campaign: Campaign }>(
  () => import('#client/crm/messaging/campaigns/CampaignAccessDialog.tsx'),
)
export const openAudienceConsent = createCrmDialog<{ run: RecordOf<'CrmCampaignRun'> }>(
  () => import('#client/crm/messaging/campaigns/AudienceConsentDialog.tsx'),
)
export const openRunControl = createCrmDialog<{
  run: RecordOf<'CrmCampaignRun'>
  campaign: Campaign
  action: 'pause' | 'resume' | 'cancel'
}>(() => import('#client/crm/messaging/campaigns/CampaignRunControls.tsx'))

export const openCampaignMessage = createCrmDialog<{ view: CampaignView; run_id: string; recipient_id: number }>(
  () => import('#client/crm/messaging/campaigns/CampaignMessageDialog.tsx'),
)
