import { change, read } from '#common/core/functions.ts'
import type { FormAnswers } from '#common/forms/answers.ts'
import type { FormPaymentRequest } from '#common/forms/payments.ts'
import type { RegistrationRef } from '#common/forms/records.ts'
import type { FormElement } from '#common/forms/schema.ts'
import type { ASSIGNMENT_TYPES } from '#common/forms/workflow/records.ts'

/** What has become of a response. */
export interface ResponseStanding {
  /** Of all who approve it together. Nothing: nobody has to. */
  decision: 'PENDING' | 'APPROVED' | 'REJECTED' | null
  /** Nothing: the form has asked for no money. */
  payment: FormPaymentRequest['status'] | null
  /** In rials, and perhaps not what the answers ask for by now. Nothing: it is not paid, or no longer. */
  paid: string | null
}

/** A response in the list of those that somebody may read. */
export interface ReceivedResponse extends ResponseStanding {
  id: string
  form_id: string
  form_name: string
  /** What a letter is about. */
  subject: string
  /** Nobody knows who fills in a public form. */
  submitted_by: string | null
  sender_name: string
  /** The first words of its sender. */
  excerpt: string
  created_date: string
  registration_refs: RegistrationRef[]
  /** Another response has taken its place. */
  is_corrected: boolean
  /** The person looks after it, and may refer it. */
  can_manage: boolean
}

/** What a form asks of the person and they have not done yet, also a decision. */
export interface AwaitedFormWork extends Pick<ReceivedResponse, 'submitted_by' | 'sender_name' | 'excerpt'> {
  id: string
  kind: (typeof ASSIGNMENT_TYPES)[number] | 'APPROVAL'
  form_name: string
  /** What a letter is about. */
  subject: string
  field_label: string
  instruction: string
  due_at: string | null
  /** None for a whole form, and for whoever gets no more than a summary. */
  response_id: string | null
}

export interface ResponseSearch {
  workspace_id: string
  form_id?: string
  /** Only what has come between these instants. */
  from?: string
  until?: string
}

/**
 * The responses to the person's forms, and those that name them, or all of these to one form. The newest come first, in parts:
 * `cursor` leads to the next.
 */
export const getFormsInbox = read<
  (input: ResponseSearch & { cursor?: string }) => {
    items: ReceivedResponse[]
    cursor: string
    /** Both come with the first part. */
    counts?: { responses: number }
    assignments?: AwaitedFormWork[]
  }
>({ staleIfError: false })

export type AnsweredField = Pick<FormElement, 'id' | 'type' | 'label'>

/** A response as it is written into a table. */
export interface AnsweredResponse extends Pick<
  ReceivedResponse,
  'id' | 'form_id' | 'form_name' | 'submitted_by' | 'created_date' | 'registration_refs' | keyof ResponseStanding
> {
  version_id: string
  /** Without the pictures of signatures. */
  submitted_data: FormAnswers
}

/** The same responses with their answers, and what was asked in each version that they have filled in. What was corrected is left out. */
export const getFormAnswers = read<
  (input: ResponseSearch & { cursor?: string }) => {
    items: AnsweredResponse[]
    fields: Record<string, AnsweredField[]>
    cursor: string
  }
>({ staleIfError: false })

/** Prints a response. The file is the caller's alone, and goes after a week. */
export const generateFormResponseOutput = change<
  (input: { responseId: string }) => { file_url: string; file_name: string }
>({
  isDirect: true,
})
