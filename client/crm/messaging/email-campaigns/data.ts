import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/crm/messaging/email-campaigns/functions.ts'

export const { saveCampaignExperiment, saveCampaignBrand, compareVariants, readOptOut, optOutOfCampaigns } =
  callable(functions)
