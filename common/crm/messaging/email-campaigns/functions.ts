import { change, read } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { CampaignBrand, CampaignExperiment } from '#common/crm/messaging/email-campaigns/records.ts'

type Campaign = RecordOf<'CrmCampaign'>
type Changed = { campaign_id: string; revision?: string }

/** What somebody has reviewed before is not what would leave then: they look at the audience again. */
export const saveCampaignExperiment = change<(input: Changed & { experiment: CampaignExperiment | null }) => Campaign>()
export const saveCampaignBrand = change<(input: Changed & { brand: CampaignBrand | null }) => Campaign>()

/** How the readers of one version of the text have taken it. */
export interface VariantOutcome {
  variant: 'A' | 'B'
  accepted: number
  answered: number
  optedOut: number
}
export const compareVariants = read<(input: { run_id: string }) => VariantOutcome[]>()

/** Whom the link at the end of an email is for, and who has written it. */
export interface OptOut {
  sender: string
  address: string
  isOut: boolean
}
export const readOptOut = read<(input: { token: string }) => OptOut>()
export const optOutOfCampaigns = change<(input: { token: string }) => OptOut>()
