import type { RecordOf } from '#common/core/records.ts'
import { type RecipientCounts, SENT_STATES } from '#common/crm/messaging/campaigns/records.ts'
import { MESSAGE_STATES } from '#common/crm/messaging/conversations/records.ts'

const sum = (counts: RecipientCounts, sorts: readonly (keyof RecipientCounts)[]) =>
  sorts.reduce((total, sort) => total + (counts[sort] ?? 0), 0)

/** To how many of those who were to get something it has left. */
export const runFigures = ({ counts }: Pick<RecordOf<'CrmCampaignRun'>, 'counts'>) => ({
  sent: sum(counts, SENT_STATES),
  all: sum(counts, MESSAGE_STATES),
})

export const isReviewOpen = ({ controlState, expires_at }: RecordOf<'CrmCampaignRun'>, now: number) =>
  controlState === 'REVIEW' && Date.parse(expires_at) > now
