import { change, read } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { FormAnswers } from '#common/forms/answers.ts'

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
