import type { VersionedDefinition, VersionOf } from '#common/crm/configuration/definitions.ts'
import type { ParticipantRole } from '#common/crm/messaging/mail/records.ts'

/** What a deal has to have before it comes into a stage. */
export interface StagePlaybook {
  /** For those who sell. */
  guidance: string
  /** The names of fields of the deal or its customer that have to hold something. */
  requiredProperties: string[]
  /** So many sorts of people have to take part in it. */
  participantRoles?: ParticipantRole[]
  /** An open task or a meeting to come has to be connected with it. */
  requireNextAction: boolean
  /** Whoever configures the CRM can let a deal pass without all that. */
  allowManagerException: boolean
}

/** Of the fields that every deal has, these can be asked for, beside all that a workspace has thought of itself. */
export const REQUIRED_DEAL_FIELDS = ['amount', 'expected_close'] as const

/** What the server says of a deal that may not come into a stage yet. */
export const STAGE_NEEDS_MORE = 'CRM_STAGE_NEEDS_MORE'

declare module '#common/core/records.ts' {
  interface Records {
    /** There is one for a stage at most: its code is the id of that stage. */
    CrmStagePlaybook: VersionedDefinition & { current: StagePlaybook | null }
    CrmStagePlaybookVersion: VersionOf<StagePlaybook>
    /** Somebody has let a deal into a stage although it lacked something. */
    CrmStageException: { record_id: string; stage_id: string; playbook_id: string; version: number; reason: string }
  }
}

declare module '#common/crm/records/timeline.ts' {
  interface CrmActivities {
    STAGE_EXCEPTION: { stage_id: string; reason: string }
  }
}
