import { change, read } from '#common/core/functions.ts'
import type { RecordOf, Records } from '#common/core/records.ts'
import type { CampaignMessage, TypedOutcome } from '#common/crm/messaging/campaigns/messages.ts'
import type { CampaignRecipient, ContactOption, RecipientGroup } from '#common/crm/messaging/campaigns/recipients.ts'
import type { QualificationReason } from '#common/crm/messaging/campaigns/records.ts'
import type { MessageState } from '#common/crm/messaging/conversations/records.ts'

type Campaign = RecordOf<'CrmCampaign'>
type Run = RecordOf<'CrmCampaignRun'>

export type TypedCampaign = Pick<
  Records['CrmCampaign'],
  'channel' | 'name' | 'purpose' | 'segment_id' | 'template_version_id' | 'connection_id' | 'sender_line'
>
/** It sends nothing. */
export const saveCampaign = change<(input: { id?: string; revision?: string } & TypedCampaign) => Campaign>()

/** Who has it, and who else reads and edits it. */
export const shareCampaign =
  change<
    (input: {
      campaign_id: string
      revision?: string
      owner_email: string
      team_id: string | null
      reader_emails: string[]
      editor_emails: string[]
    }) => Campaign
  >()

/** It goes out of sight, and can come back. What it still sends is cancelled. */
export const archiveCampaign =
  change<(input: { campaign_id: string; revision?: string; isArchived: boolean }) => Campaign>()

/** Works out who would get the campaign now, and keeps that. It takes the place of an earlier review that nobody has launched. */
export const reviewAudience = change<(input: { campaign_id: string }) => Run>({ cooldownMs: 0 })

/** Notes of all who are left out of a review for lack of consent that they have agreed. Whoever has opted out stays out. */
export const noteAudienceConsent = change<(input: { run_id: string; evidence: string }) => { noted: number }>({
  cooldownMs: 0,
})

export interface RecipientPage {
  rows: CampaignRecipient[]
  next: number | null
}
/** Some of those in a run, in their order. */
export const listRecipientsOfRun = read<
  (input: {
    run_id: string
    group?: RecipientGroup
    /** Only those of whom this is true. */
    state?: MessageState | QualificationReason
    text?: string
    after?: number | null
  }) => RecipientPage
>()

/** Who could be meant by a customer, and how they are reached. */
export const listContactOptions = read<(input: { run_id: string; recipient_id: number }) => ContactOption[]>({
  staleIfError: false,
})

/** Says how a customer is reached in this run. */
export const chooseContact =
  change<
    (input: {
      run_id: string
      recipient_id: number
      customer_id: string
      contact_key: string
      relationship_id?: string
    }) => Run
  >()

export const excludeRecipient = change<(input: { run_id: string; recipient_id: number; isExcluded: boolean }) => Run>()

/** Begins to send what somebody has reviewed, now or later. */
export const launchRun =
  change<(input: { run_id: string; revision: string; notBefore?: string; scheduleTimeZone?: string }) => Run>()

/** Who is still to get it, as far as they still may: somebody looks at that before it goes on. */
export interface ResumePreview {
  reviewHash: string
  eligibleCount: number
  estimatedParts: number
  excluded: { reason: QualificationReason; count: number }[]
}
export const reviewResumption = read<(input: { run_id: string }) => ResumePreview>({ staleIfError: false })

/** What is just leaving leaves all the same, and nobody gets anything twice. */
export const controlRun = change<
  (input: {
    run_id: string
    action: 'pause' | 'resume' | 'cancel'
    /** What somebody has looked at before it goes on, and so many text messages it may take at most. */
    reviewHash?: string
    maxEstimatedParts?: number
  }) => Run
>()

export interface MessageOfRun {
  run_id: string
  recipient_id: number
}
export const readCampaignMessage = read<(input: MessageOfRun) => CampaignMessage>({ staleIfError: false })

/** Asks the provider what has become of a message. */
export const checkCampaignMessage = change<(input: MessageOfRun) => CampaignMessage>({ cooldownMs: 0 })

/**
 * Notes what somebody has found out of a message of which nobody knew whether it had left. What has not is to leave once more. `isForAll`: of all
 * others of that run too.
 */
export const reviewCampaignMessage = change<(input: MessageOfRun & TypedOutcome & { isForAll?: boolean }) => Run>()
