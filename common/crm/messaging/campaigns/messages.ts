import type { CrmCustomerKind } from '#common/crm/customers/records.ts'
import type { CampaignReader } from '#common/crm/messaging/campaigns/recipients.ts'
import type { CampaignChannel } from '#common/crm/messaging/campaigns/records.ts'
import type { MessageState } from '#common/crm/messaging/conversations/records.ts'
import type { SmsProviderId } from '#common/usage/smsPanels.ts'

/** What somebody has found out of a message of which nobody knew whether it had left. */
export interface OutcomeReview {
  id: string
  outcome: 'SUBMITTED' | 'NOT_SUBMITTED'
  evidence: string
  by: string
  at: string
}

/** What a provider has said after somebody had found out something else. */
export interface OutcomeConflict {
  outcome: string
  external: string | null
}

/** What one customer got, and what is known of that. */
export interface CampaignMessage {
  channel: CampaignChannel
  /** Who got it. */
  customer?: { id: string; kind: CrmCustomerKind }
  reader?: CampaignReader
  state: MessageState
  /** When that was last told. */
  updatedAt: string
  /** When it has begun to leave, if that is known. */
  leftAt?: string | null
  /** Of a text. Emails are not kept: they follow from their template. */
  body: string | null
  /** What has come back by text since, the oldest first, as far as the caller may open the conversation. */
  answers?: { body: string; at: string }[]
  /** When the first of that has come, whoever may read it. */
  answeredAt?: string | null
  /** The number or address from which it left. */
  senderLine: string | null
  destination: string | null
  panel: { name: string; provider: SmsProviderId; accountName: string } | null
  problem: string | null
  checkedAt: string | null
  conflict: OutcomeConflict | null
  reviews: OutcomeReview[]
  canReconcile: boolean
  canCheckReceipt: boolean
}

/** What somebody says who has looked at the provider's own page. */
export interface TypedOutcome {
  expectedUpdatedAt: string
  outcome: OutcomeReview['outcome']
  /** What the provider calls it, if it has arrived there. */
  providerMessageId: string
  evidence: string
}
