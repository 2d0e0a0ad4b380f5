import { read } from '#common/core/functions.ts'
import type { FormAnswers } from '#common/forms/answers.ts'
import type { RegistrationRef } from '#common/forms/records.ts'
import type { FormElement } from '#common/forms/schema.ts'

/** A response in the list of those that somebody may read. */
export interface ReceivedResponse {
  id: string
  form_id: string
  form_name: string
  /** What a letter is about. */
  subject: string
  /** Nobody knows who fills in a public form. */
  submitted_by: string | null
  created_date: string
  registration_refs: RegistrationRef[]
}

/**
 * The responses to the person's forms, and those that name them, or all of these to one form. The newest come first, in parts:
 * `cursor` leads to the next.
 */
export const getFormsInbox = read<
  (input: { workspace_id: string; form_id?: string; cursor?: string }) => {
    items: ReceivedResponse[]
    cursor: string
  }
>({ staleIfError: false })

export type AnsweredField = Pick<FormElement, 'id' | 'type' | 'label'>

/** A response as it is written into a table. */
export interface AnsweredResponse extends Pick<
  ReceivedResponse,
  'id' | 'form_id' | 'form_name' | 'submitted_by' | 'created_date'
> {
  version_id: string
  /** Without the pictures of signatures. */
  submitted_data: FormAnswers
}

/** The same responses with their answers, and what was asked in each version that they have filled in. */
export const getFormAnswers = read<
  (input: { workspace_id: string; form_id?: string; cursor?: string }) => {
    items: AnsweredResponse[]
    fields: Record<string, AnsweredField[]>
    cursor: string
  }
>({ staleIfError: false })
