import { change, read } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { FormAnswers } from '#common/forms/answers.ts'
import type { FormSchema } from '#common/forms/schema.ts'

export interface FormSubmissionContext {
  form: Pick<RecordOf<'Form'>, 'id' | 'name' | 'workspace_id'>
  version: RecordOf<'FormVersion'>
  /** They were asked for it several times, and have not said which of these they answer. */
  requests?: Pick<RecordOf<'FormAssignment'>, 'id' | 'instruction' | 'created_date'>[]
}

/** A published form for whoever wants to fill it in, or was asked to do so by an assignment. */
export const getFormForSubmission = read<(input: { formId?: string; assignmentId?: string }) => FormSubmissionContext>({
  staleIfError: false,
})

export interface FormSubmissionRequest {
  formId: string
  /** The version that they have seen. */
  versionId: string
  answers: FormAnswers
}

export interface SentResponse {
  id: string
  /** The official numbers that came with it. */
  numbers: string[]
  /** Where they pay what the form asks for. */
  checkout_url?: string
}
export const submitFormResponse = change<
  (
    input: FormSubmissionRequest & {
      /** Lets somebody send the form who was asked for it, but does not reach the place in which it lies. */
      assignmentId?: string
    },
  ) => SentResponse
>({ cooldownMs: 0 })

/** A form as people without an account see it. */
export interface PublicForm {
  form: { id: string; name: string }
  version: { id: string; schema_json: FormSchema }
}
export const getPublicForm = read<(input: { formId: string }) => PublicForm>({ staleIfError: false })
/** With this a visitor sends the files that they answer with. */
export const grantFormFiles = change<(input: { formId: string }) => { upload_grant: string }>({ cooldownMs: 0 })
export const submitFormResponsePublic = change<
  (input: FormSubmissionRequest & { upload_grant?: string }) => SentResponse
>({ cooldownMs: 0 })

/** What somebody outside signs, by the link that was mailed to them. */
export interface SigningContext {
  form: { id: string; name: string }
  version: Pick<RecordOf<'FormVersion'>, 'id' | 'schema_json'>
  assignment: Pick<RecordOf<'FormAssignment'>, 'id' | 'status' | 'assignment_type' | 'field_id'>
  response: Pick<
    RecordOf<'FormResponse'>,
    'id' | 'submitted_data' | 'content_revision' | 'correspondence' | 'registration_refs'
  >
  already_submitted: boolean
}
