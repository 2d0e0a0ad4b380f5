import { callable } from '#client/core/data/serverFunctions.ts'
import { createCrmDialog } from '#client/crm/foundation/shared/createCrmDialog.tsx'
import type { RecordOf } from '#common/core/records.ts'
import * as functions from '#common/crm/messaging/campaigns/functions.ts'

export const {
  saveCampaign,
  shareCampaign,
  archiveCampaign,
  reviewAudience,
  listRecipientsOfRun,
  listContactOptions,
  chooseContact,
  excludeRecipient,
  launchRun,
  reviewResumption,
  controlRun,
} = callable(functions)

/** Looks at who is still to get a campaign before it goes on. */
export const openResumption = createCrmDialog<{ run: RecordOf<'CrmCampaignRun'>; name: string }>(
  () => import('#client/crm/messaging/campaigns/ResumeRunDialog.tsx'),
)
