import type { CampaignView } from '#client/crm/messaging/campaigns/CampaignView.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { RecipientCounts } from '#common/crm/messaging/campaigns/records.ts'
import { MESSAGE_STATES } from '#common/crm/messaging/conversations/records.ts'

const sum = (counts: RecipientCounts, sorts: readonly (keyof RecipientCounts)[]) =>
  sorts.reduce((total, sort) => total + (counts[sort] ?? 0), 0)

/** How many of those who were to get something have got it. */
export const runFigures = ({ counts }: Pick<RecordOf<'CrmCampaignRun'>, 'counts'>, view: CampaignView) => ({
  arrived: sum(counts, view.arrivedStates),
  all: sum(counts, MESSAGE_STATES),
})

export const isReviewOpen = ({ controlState, expires_at }: RecordOf<'CrmCampaignRun'>, now: number) =>
  controlState === 'REVIEW' && Date.parse(expires_at) > now
