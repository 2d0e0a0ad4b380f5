import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import type { PublishedProcess } from '#common/automations/process/functions.ts'
import { guessProcessLanguage } from '#common/automations/process/guessProcessLanguage.ts'
import { formSchemaElements } from '#common/forms/schema.ts'

/** In which its steps are written. */
export const languageOf = ({ process_language, name }: PublishedProcess['rule']) =>
  process_language ?? guessProcessLanguage(name)

/** The form with which it begins, if that is still there for the person. */
export const entryFormOf = ({ rule, forms }: PublishedProcess) => forms.find(({ id }) => id === rule.process_form_id)

/** Where somebody begins it, as long as it runs. */
export function runAddressOf(process: PublishedProcess) {
  const { approval_status, is_active } = process.rule
  const form = entryFormOf(process)
  if (approval_status !== 'APPROVED' || !is_active || form?.status !== 'PUBLISHED' || form.is_archived) return
  return createPageUrl('FormSubmission', { formId: form.id, from: 'automation' })
}

/** The field of that form by which it decides. */
export function amountFieldOf(process: PublishedProcess) {
  const schema = entryFormOf(process)?.schema_json
  return formSchemaElements(schema).find(({ id }) => id === schema?.settings.automationAmountField)
}
