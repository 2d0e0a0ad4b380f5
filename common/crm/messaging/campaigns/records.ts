import type { MessageState } from '#common/crm/messaging/conversations/records.ts'
import type { CampaignBrand, CampaignExperiment } from '#common/crm/messaging/email-campaigns/records.ts'
import type { MessageTemplatePurpose } from '#common/crm/messaging/templates/records.ts'

export const CAMPAIGN_CHANNELS = ['SMS', 'EMAIL'] as const
export type CampaignChannel = (typeof CAMPAIGN_CHANNELS)[number]

/** REVIEW: somebody is still looking at who would get it. ENDED: everybody had their turn. */
export const CONTROL_STATES = ['REVIEW', 'ACTIVE', 'PAUSED', 'CANCELLED', 'ENDED'] as const
export type ControlState = (typeof CONTROL_STATES)[number]

/** Why a run has paused: somebody wanted it, or it did so itself. */
export const PAUSE_REASONS = [
  'PERSON',
  'NOT_SUBMITTED',
  'CEILING',
  'CREDIT',
  'CONNECTION',
  'CONNECTION_CHANGED',
  'RIGHTS',
  'STOOD_STILL',
  'UNREACHED',
  'FAILED',
] as const
export type PauseReason = (typeof PAUSE_REASONS)[number]

/** Why a customer gets nothing. */
export const QUALIFICATION_REASONS = [
  'OPERATOR_EXCLUDED',
  'CONTACT_REQUIRED',
  'MULTIPLE_CONTACTS',
  'CONTACT_AMBIGUOUS',
  'RELATIONSHIP_REQUIRED',
  'CONSENT_REQUIRED',
  'DESTINATION_OPTED_OUT',
  'DESTINATION_CONFLICT',
  'CONTACT_CHANGED',
  'CUSTOMER_ARCHIVED',
  'RELATIONSHIP_CHANGED',
  'PROVIDER_INPUT_CHANGED',
  'SOURCE_ACCESS_CHANGED',
] as const
export type QualificationReason = (typeof QUALIFICATION_REASONS)[number]

/** Those that go as soon as somebody says which number or person is meant. */
export const CHOICE_REASONS: readonly QualificationReason[] = [
  'MULTIPLE_CONTACTS',
  'CONTACT_AMBIGUOUS',
  'RELATIONSHIP_REQUIRED',
  'DESTINATION_CONFLICT',
]

/** What has left, whatever has become of it: this counts as sent everywhere. */
export const SENT_STATES: readonly MessageState[] = ['ACCEPTED', 'DELIVERED', 'UNDELIVERABLE']

/** What reports count of a campaign. */
export const CAMPAIGN_OUTCOMES = ['sent', 'delivered', 'failed', 'unknown', 'answered', 'opted_out'] as const
export type CampaignOutcome = (typeof CAMPAIGN_OUTCOMES)[number]

/** So many customers one run can reach. */
export const MOST_RECIPIENTS = 20_000
/** So many runs a workspace begins on one day. */
export const MOST_RUNS_A_DAY = 20
/** So long a review holds. */
export const REVIEW_HOURS = 24

/** How many recipients there are of each sort: by the state of their message, or by why they get none. */
export type RecipientCounts = Partial<Record<MessageState | QualificationReason, number>>

/** What a run has said until then, and who has signed that: it was corrected while it had paused, or somebody else signs it. */
export interface FormerLetter {
  until: string
  signer_email?: string | null
  template_version_id: string
  experiment?: CampaignExperiment | null
  brand?: CampaignBrand | null
}

/** Whether somebody can let a run go on: one that has paused, or, for those who were refused, one that is over. */
export const canResume = ({ controlState, counts }: { controlState: ControlState; counts: RecipientCounts }) =>
  controlState === 'PAUSED' || (controlState === 'ENDED' && !!counts.REJECTED)

declare module '#common/core/records.ts' {
  interface Records {
    /** What a workspace writes to a segment of its customers, again and again if it likes. */
    CrmCampaign: {
      channel: CampaignChannel
      name: string
      purpose: MessageTemplatePurpose
      /** Whom it is for. */
      segment_id: string
      /** A published version of a template. */
      template_version_id: string
      /** The account or the mailbox from which it leaves, and the number there. */
      connection_id: string
      sender_line?: string | null
      /** Only by email. */
      experiment?: CampaignExperiment | null
      brand?: CampaignBrand | null
      owner_email: string
      team_id?: string | null
      reader_emails?: string[]
      editor_emails?: string[]
      archived_at?: string | null
      /** When it went out last. */
      last_run_id?: string | null
    }
    /**
     * The campaign goes out once. It begins as a review, with everybody in it: whoever joins the segment later is not. What it sends stands
     * here, for the campaign may change once this is over.
     */
    CrmCampaignRun: {
      campaign_id: string
      controlState: ControlState
      purpose: MessageTemplatePurpose
      template_version_id: string
      connection_id: string
      sender_line?: string | null
      experiment?: CampaignExperiment | null
      brand?: CampaignBrand | null
      /** What those have got who had their turn before that changed, the oldest first. */
      former_letters?: FormerLetter[]
      /** How many there are of each sort. Of who is still to get it, those count as QUEUED. */
      counts: RecipientCounts
      /** So many text messages will be made of it, as far as one can say. */
      estimatedParts?: number
      /** Until then it can be launched. */
      expires_at: string
      /** Whoever launched or resumed it: it goes out with their rights. */
      principal_email?: string | null
      /** Whoever has launched it: all read their name, also if somebody else has resumed it. Once they have left, that one signs. */
      signer_email?: string | null
      launched_at?: string | null
      /** It begins then, as the clocks of this time zone showed it. */
      notBefore?: string | null
      scheduleTimeZone?: string | null
      paused_for?: PauseReason | null
      /** Since when its messages have not left, for the moment. */
      held_since?: string | null
      /** It goes on by itself then. */
      waits_until?: string | null
      /** Once what people have texted is here: some of them may want no more. */
      awaits_texts?: true | null
      ended_at?: string | null
      /** Rises with each launch and resumption: what was begun for an earlier one stops. */
      turn?: number
      /** When somebody had their turn last. */
      last_turn_at?: string | null
    }
  }
}

declare module '#common/crm/records/timeline.ts' {
  interface CrmActivities {
    /** `campaign` is missing for those who may not see it. */
    CAMPAIGN_SENT: {
      channel: CampaignChannel
      body: string
      state: MessageState
      campaign?: { id: string; name: string; run: string; message: string }
    }
  }
}
