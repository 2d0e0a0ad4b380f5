import type { NotificationChannel } from '#common/notifications/settings.ts'
import type { SupportPriority } from '#common/support/codes.ts'

/** What staff have written down about a case, for themselves. */
export interface SupportCaseReview {
  note: string
  quality: 'reviewed' | 'follow_up' | null
  reviewedAt: string | null
  /** The task in which the cause is dealt with, and how many cases have it. */
  task: { id: string; title: string; completed: boolean } | null
  repeatCount: number
  /** There is one, which this person does not see. */
  linkedTaskUnavailable: boolean
  /** They may sign the customer out everywhere, for whoever has got into the account. */
  canContain: boolean
  containment: { revoked: number; at: string } | null
  revision: string
  /** Of the case when this was read. */
  caseRevision: string
}

/** Whether the customer hears of answers. */
export interface SupportDelivery {
  recipientEligible: boolean
  /** There were more notifications than are shown. */
  truncated: boolean
  /** Their notifications of this case. */
  inbox: { id: string; status: string }[]
  channels: { channel: NotificationChannel; allowed: boolean }[]
  jobs: SupportDeliveryJob[]
}

/** What became of one notification in one way. */
interface SupportDeliveryJob {
  id: string
  channel: NotificationChannel
  /** FAILED: nobody took it yet, and it is tried again. */
  status: 'PENDING' | 'FAILED' | 'DONE'
  updatedAt: string
  /** How often it was tried, while nobody takes it. */
  attempts?: number
  /** How often a provider has taken it, or refused it for good. */
  providerAccepted: number
  providerRejected: number
  /** It is unread, and can be sent again. */
  canRetry: boolean
}

export interface SupportSuggestion {
  /** Of the case, and of what the answer was made from. */
  revision: string
  settings_revision: string
  /** Empty when nothing fits. */
  reply: string
  /** Under the name of the team instead of one's own. */
  as_team: boolean
  assigned_to: string | null
  stage: string
  priority: SupportPriority
  /** Where it comes from: the conversation, templates by their id, and published updates as "service-update:…". */
  knowledge_sources: string[]
  /** The names of the templates. */
  sources: { id: string; title: string }[]
}
