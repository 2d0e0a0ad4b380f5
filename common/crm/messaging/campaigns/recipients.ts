import type { CrmCustomerKind } from '#common/crm/customers/records.ts'
import type { RelationshipRole } from '#common/crm/customers/relationships.ts'
import type { QualificationReason } from '#common/crm/messaging/campaigns/records.ts'
import type { MessageState } from '#common/crm/messaging/conversations/records.ts'
import type { DeliveryReport } from '#common/email/records.ts'

/** A customer in a run. */
export interface CampaignRecipient {
  /** The place in the run. */
  id: number
  canonicalCustomerId: string
  customerName: string
  customerKind: CrmCustomerKind
  /** Where it goes. Missing for those who may not see that. */
  destination?: string | null
  /** Whose that is, if it is somebody whom they work with. */
  contactOwner?: string | null
  /** Why they get nothing. */
  reason?: QualificationReason | null
  /** What the others are called who have the same number or address, until somebody has said who of them is meant. */
  sharedWith?: string[]
  /** Somebody has to say which number or person is meant, or has said so. */
  needsChoice: boolean
  /** How far their message has come. */
  state?: MessageState | null
  /** Since when. */
  changed_at?: string | null
  /** Why it was not taken, in the words of the provider. */
  problem?: string | null
  /** So many text messages are made of it. */
  parts?: number | null
  /** Which text they get, where two are tried out. */
  variant?: 'A' | 'B' | null
  answered_at?: string | null
  /** What a mail server has told of it. Anybody can write such a report. */
  reported?: DeliveryReport['action'] | null
  opted_out_at?: string | null
}

/** What of them their letter follows from. */
export type CampaignReader = Pick<CampaignRecipient, 'customerName' | 'contactOwner' | 'variant'>

/** One way to reach a customer, and whether it can be chosen. */
export interface ContactOption {
  /** The profile in which it stands, and how it is written alike everywhere. */
  customer_id: string
  contact_key: string
  value: string
  label?: string
  contactOwner: string
  /** It is that of somebody whom they work with. */
  relationship?: { id: string; role: RelationshipRole } | null
  qualificationReason?: QualificationReason | null
}

/** Parts of a run that stand together: who needs a choice, who gets it, and who does not. */
export const RECIPIENT_GROUPS = ['CHOICE', 'GOES', 'OUT'] as const
export type RecipientGroup = (typeof RECIPIENT_GROUPS)[number]
