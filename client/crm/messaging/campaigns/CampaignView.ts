import type { ComponentType } from 'react'
import type { RecordOf } from '#common/core/records.ts'
import type { CrmSectionKey } from '#common/crm/foundation/sections.ts'
import type { TypedCampaign } from '#common/crm/messaging/campaigns/functions.ts'
import type { CampaignReader } from '#common/crm/messaging/campaigns/recipients.ts'
import type { CampaignChannel, QualificationReason } from '#common/crm/messaging/campaigns/records.ts'
import type { MessageState } from '#common/crm/messaging/conversations/records.ts'

type CampaignSource = Pick<TypedCampaign, 'purpose' | 'template_version_id' | 'connection_id' | 'sender_line'>
export interface SourceFieldsProps {
  value: CampaignSource
  /** As it is stored. Missing for a new one. */
  campaign?: RecordOf<'CrmCampaign'>
  /** Says what else follows from a choice, such as that another template is needed. */
  onChange: (change: Partial<CampaignSource>) => void
}

export interface LetterProps {
  run: RecordOf<'CrmCampaignRun'>
  recipient?: CampaignReader
}

/** What differs between campaigns by text and by email. All else about their pages is the same. */
export interface CampaignView {
  channel: CampaignChannel
  section: Extract<CrmSectionKey, 'campaigns' | 'email-campaigns'>
  useWords: () => {
    title: string
    /** What people read who have none yet. */
    description: string
    reasonOf: (reason: QualificationReason) => string
    stateOf: (state: MessageState) => string
    /** What is counted of those to whom it has left, such as "Sent". */
    sent: string
  }
  /** What is sent, and from where. */
  SourceFields: ComponentType<SourceFieldsProps>
  isReady: (value: CampaignSource) => boolean
  /** What one of them reads, and from where it comes. */
  Letter: ComponentType<LetterProps>
  /** Stands below the outcomes of a run. */
  RunNotes?: ComponentType<{ run: RecordOf<'CrmCampaignRun'> }>
  /** What else can be set up, on a tab of its own. */
  extra?: { useTitle: () => string; Content: ComponentType<{ campaign: RecordOf<'CrmCampaign'>; canEdit: boolean }> }
}
