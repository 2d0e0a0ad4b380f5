import { change, read } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { FormAnswers } from '#common/forms/answers.ts'
import type { FormSchema } from '#common/forms/schema.ts'

export interface FormSubmissionContext {
  form: Pick<RecordOf<'Form'>, 'id' | 'name' | 'workspace_id'>
  version: RecordOf<'FormVersion'>
}

/** A published form for whoever wants to fill it in. */
export const getFormForSubmission = read<(input: { formId: string }) => FormSubmissionContext>({ staleIfError: false })

export interface FormSubmissionRequest {
  formId: string
  /** The version that they have seen. */
  versionId: string
  answers: FormAnswers
}
export const submitFormResponse = change<(input: FormSubmissionRequest) => { id: string }>({ cooldownMs: 0 })

/** A form as people without an account see it. */
export interface PublicForm {
  form: { id: string; name: string }
  version: { id: string; schema_json: FormSchema }
}
export const getPublicForm = read<(input: { formId: string }) => PublicForm>({ staleIfError: false })
export const submitFormResponsePublic = change<(input: FormSubmissionRequest) => { id: string }>({ cooldownMs: 0 })
