import { change, read } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { FormAnswers } from '#common/forms/answers.ts'
import type { FormPaymentRequest } from '#common/forms/payments.ts'
import type { RegistrationRef, ResponseCorrespondence } from '#common/forms/records.ts'
import type { OfficeClearance, OfficePosition, OfficeSubstitute } from '#common/forms/workflow/records.ts'
import type { ReferralPayload } from '#common/forms/workflow/referrals.ts'
import type { RegistrationRecordState } from '#common/office/functions.ts'
import type { OrganizationUnit } from '#common/office/units.ts'

const fresh = { staleIfError: false }

/** What somebody may do with a response. */
export interface FormResponseAccess {
  /** Assigns fields and signers, starts and cancels referrals, and revises all of it. */
  can_manage: boolean
  /** Refers it, or acts on a referral. */
  can_route: boolean
  /** The fields that they may revise. */
  editable_field_ids: string[]
  /** Signatures that go with the next change of the answers, as nobody can ask those again who have given them. */
  final_signature_ids: string[]
  /** Makes a task of it. */
  can_make_task: boolean
}

export interface FormResponseDetails {
  response: RecordOf<'FormResponse'>
  form: Pick<RecordOf<'Form'>, 'id' | 'name' | 'workspace_id' | 'space_id' | 'target_list_id'>
  /** The version that was filled in. */
  version: RecordOf<'FormVersion'>
  /** What has taken its place, if that is so and they may open it. */
  correction: string | null
  /** The task that was made of it, if they may see that. */
  task: Pick<RecordOf<'Task'>, 'id' | 'title'> | null
  field_assignments: RecordOf<'FormAssignment'>[]
  referrals: RecordOf<'FormAssignment'>[]
  approvals: RecordOf<'FormApproval'>[]
  revisions: RecordOf<'FormResponseRevision'>[]
  access: FormResponseAccess
  /** What those are called whom it names, by e-mail. */
  names: Record<string, string>
  /** Its official numbers, for whoever may give it more. */
  registration_state: RegistrationRecordState | null
  payment_request: FormPaymentRequest | null
}

/** For everybody whom the response names, also if they do not reach its form. */
export const getFormResponse = read<(input: { responseId: string }) => FormResponseDetails>(fresh)

/** What somebody is asked to do, with as much of the response as they may know. */
export interface FormWork {
  assignment: RecordOf<'FormAssignment'>
  form: { id: string; name: string }
  subject: string
  registration_refs: RegistrationRef[]
  /** They get no more than this. */
  is_summary: boolean
}
export const getFormWork = read<(input: { assignmentId: string }) => FormWork>(fresh)

/** Makes a task of a response in the list of its form, once: whoever comes second gets the one that is there. */
export const createFormTask = change<
  (input: { responseId: string; title: string; description: string }) => { id: string; title: string }
>({ cooldownMs: 0 })

export const referFormResponse = change<
  (input: ReferralPayload & { responseId: string; instruction: string; parent_assignment_id?: string | null }) => {
    referrals: RecordOf<'FormAssignment'>[]
  }
>({ cooldownMs: 0 })

/** Each response by itself: what one of them refuses stands in its `error`. */
export const bulkReferFormResponses = change<
  (input: ReferralPayload & { workspace_id: string; response_ids: string[]; instruction: string }) => {
    results: { response_id: string; ok: boolean; error?: string }[]
  }
>({ cooldownMs: 0 })

export const completeFormReferral = change<
  (input: { assignmentId: string; note: string; cancel: boolean }) => RecordOf<'FormAssignment'>
>({ cooldownMs: 0 })

export interface CompletedField {
  answer: unknown
  /** The `content_revision` that they have read: nobody signs what has changed since. */
  reviewed_revision: number
}
/** What somebody was asked for: the answer to one field, or their signature. */
export const completeFormField = change<(input: { assignmentId: string } & CompletedField) => { id: string }>({
  cooldownMs: 0,
})

/** `expected_revision` is the `content_revision` that somebody has edited. */
export const reviseFormResponse = change<
  (input: {
    responseId: string
    expected_revision: number
    reason: string
    /** Those that change. Null takes an answer away. */
    answers: FormAnswers
    correspondence?: ResponseCorrespondence
  }) => { content_revision: number }
>({ cooldownMs: 0 })

export const decideFormApproval = change<
  (input: {
    approvalId: string
    decision: 'APPROVED' | 'REJECTED'
    note?: string
    /** Of a response: the `content_revision` that the reviewer saw. */
    reviewed_revision?: number
  }) => RecordOf<'FormApproval'>
>({ cooldownMs: 0 })

/** Nobody takes the assignment away. */
export const assignFormResponseField = change<
  (input: { responseId: string; fieldId: string; assigneeEmail: string | null }) => {
    assignment: RecordOf<'FormAssignment'> | null
  }
>({ cooldownMs: 0 })

/** Mails somebody outside a link by which they sign without an account. It holds for 30 days. */
export const inviteExternalFormSigner = change<
  (input: { responseId: string; field_id: string; email: string; name: string }) => { signing_path: string }
>({ cooldownMs: 0 })

/** Asks anew for money that nobody has paid in time. That makes another link by which it is paid. */
export const askForPaymentAgain = change<(input: { responseId: string }) => object>({ cooldownMs: 0 })

export interface FormOfficeSettings {
  can_manage: boolean
  units: Pick<OrganizationUnit, 'id' | 'name' | 'nameFa' | 'localizedNames'>[]
  positions: OfficePosition[]
  /** Both are for those alone who look after the office. */
  substitutes: OfficeSubstitute[]
  clearances: OfficeClearance[]
  /** Who saves says which settings they have edited. Empty before the first. */
  revision: string
}

type EditedOffice = Pick<FormOfficeSettings, 'positions' | 'substitutes' | 'clearances' | 'revision'>

/** Reads how an office routes its letters, or saves that. */
export const manageFormOffice = change<
  (input: { workspace_id: string; action?: 'save'; settings?: EditedOffice }) => FormOfficeSettings
>({ cooldownMs: 0, isRead: ({ action }) => action !== 'save' })
