import { read } from '#common/core/functions.ts'
import type { RegistrationRef } from '#common/forms/records.ts'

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
