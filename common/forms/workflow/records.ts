import type { FormAnswers } from '#common/forms/answers.ts'
import type { ResponseCorrespondence } from '#common/forms/records.ts'

export const REFERRAL_PURPOSES = ['ACTION', 'REVIEW', 'INFORMATION'] as const
export type ReferralPurpose = (typeof REFERRAL_PURPOSES)[number]

export const COPY_SCOPES = ['FULL', 'SUMMARY'] as const
/** With a SUMMARY people get the subject of a response and its numbers, and no answers or files. */
export type CopyScope = (typeof COPY_SCOPES)[number]

/** How secret a letter is, and up to where somebody is cleared. Each level includes those before it. */
export const CLASSIFICATIONS = ['NORMAL', 'CONFIDENTIAL', 'SECRET'] as const
export type Classification = (typeof CLASSIFICATIONS)[number]

/** FORM asks for a whole form, and has no response until that is filled in. */
export const ASSIGNMENT_TYPES = ['FORM', 'FIELD', 'SIGNATURE', 'REFERRAL'] as const
export const ASSIGNMENT_STATUSES = ['PENDING', 'COMPLETED', 'CANCELLED'] as const
/** CANCELLED: the response was corrected before their turn had come or they had decided. */
export const APPROVAL_STATUSES = ['QUEUED', 'PENDING', 'APPROVED', 'REJECTED', 'CANCELLED'] as const

/** Somebody to whom responses can be referred by what they do. */
export interface OfficePosition {
  id: string
  title: string
  /** Who holds it. Empty while nobody does. */
  email: string
  /** None for one of the whole workspace. */
  unit_id: string | null
}

/** Who receives the referrals of somebody who is away. */
export interface OfficeSubstitute {
  email: string
  substitute_email: string
  /** Instants, or empty without a limit. */
  from: string
  to: string
}

export interface OfficeClearance {
  email: string
  level: Classification
}

declare module '#common/core/records.ts' {
  interface Records {
    /** One piece of work that a form gives to one person. */
    FormAssignment: {
      form_id: string
      response_id?: string | null
      assignment_type: (typeof ASSIGNMENT_TYPES)[number]
      status: (typeof ASSIGNMENT_STATUSES)[number]
      assignee_email: string
      assignee_name?: string
      assigned_by_email?: string
      /** For somebody who signs by a link, its end. */
      due_at?: string | null
      completed_at?: string | null
      /** Its sender and whoever looks after the form were told that it is overdue. */
      escalated_at?: string | null
      /** Its assignee is not cleared for the letter, and reads nothing of it. */
      is_withheld?: boolean
      /** Whoever has only sent the response does not read what this says. */
      kept_from?: string | null

      /** Of a field or a signature. */
      field_id?: string
      field_label?: string
      /** Signs by a link, without an account. */
      external_signer?: boolean

      /** Of a referral, or what somebody should know before they fill in a form. */
      instruction?: string
      purpose?: ReferralPurpose
      can_forward?: boolean
      copy_scope?: CopyScope
      /** The referral that was forwarded, and how many lie before this one, from 1. */
      parent_assignment_id?: string | null
      depth?: number
      /** Who is away, and in whose place this person has it. */
      delegated_for?: string
      result_note?: string
    }
    /** One step of an approval. The next one begins when this is approved. */
    FormApproval: {
      /** What is approved: a response, or else a task. */
      response_id?: string | null
      task_id?: string | null
      /** What is asked, where no form says it. */
      title?: string
      reviewer_email: string
      /** Who is away, and in whose place the reviewer decides. */
      delegated_for?: string
      order: number
      status: (typeof APPROVAL_STATUSES)[number]
      decision_note?: string
      decided_at?: string | null
      /** The `content_revision` that the reviewer saw. */
      reviewed_revision?: number
    }
    /** A change of a response after it was sent, with what stood there before. */
    FormResponseRevision: {
      response_id: string
      /** Counts from 1. */
      revision: number
      actor_name: string
      actor_email: string
      reason: string
      correspondence_changed: boolean
      before: { answers: FormAnswers; correspondence?: ResponseCorrespondence | null }
      after: { answers: FormAnswers }
      changed_field_ids: string[]
      /** Signatures that were given for the answers before, and are asked for again. */
      invalidated_signature_fields: string[]
      /** Those among them for which nobody could be asked. */
      lost_signature_fields?: string[]
      /** What reviewers had said about the answers before. They decide anew. */
      earlier_decisions?: Pick<Records['FormApproval'], 'reviewer_email' | 'status' | 'decision_note'>[]
    }
    /** One for each workspace, as soon as somebody sets it up. */
    FormOffice: {
      positions: OfficePosition[]
      substitutes: OfficeSubstitute[]
      clearances: OfficeClearance[]
    }
  }
}
