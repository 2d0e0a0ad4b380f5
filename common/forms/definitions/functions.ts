import { change, read } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { FormSchema } from '#common/forms/schema.ts'

export interface FormDraft {
  /** Missing for a new form. */
  formId?: string
  /** The revision of the form from which somebody has gone on. */
  base?: string
  target_list_id: string
  schema_json: FormSchema
  template_type?: string
}

/** Stores the draft alone: whoever fills in the form sees nothing of it before it is published. */
export const saveForm = change<(input: FormDraft) => RecordOf<'Form'>>({ cooldownMs: 0 })

/** From now on people fill in the form as its draft stands. */
export const publishForm = change<
  (input: {
    formId: string
    targetListId?: string
    makePublic: boolean
    /** The revision that is to be published. */
    base?: string
  }) => RecordOf<'Form'>
>()

/** With all that people have sent, and what they are still asked to fill in. */
export const deleteForm = change<(input: { form_id: string }) => object>()

/** What the person may do with a form, or with a new one. */
export interface FormAccessSummary {
  /** The person has made the form, or owns the workspace: they change it and see its responses. */
  can_manage: boolean
  /** The workspace allows links that open without an account. */
  can_be_public: boolean
}
export const getFormAccessSummary = read<(input: { formId?: string }) => FormAccessSummary>()
