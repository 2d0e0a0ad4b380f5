import type { RecordOf } from '#common/core/records.ts'
import type { FormDraft } from '#common/forms/definitions/functions.ts'
import type { Changing } from '#server/core/feature.ts'
import { publishForm } from '#server/forms/definitions/publishForm.ts'
import { saveForm } from '#server/forms/definitions/saveForm.ts'

interface NewForm extends Omit<FormDraft, 'formId' | 'base'> {
  /** Whoever has its link fills it in, without an account. */
  makePublic?: boolean
  /** Its maker publishes it when it is ready. */
  isDraft?: boolean
}

/** Makes a form of a schema in a form list, and has people fill it in at once. The caller then looks after it. */
export async function makeForm(
  c: Changing,
  { makePublic = false, isDraft, ...draft }: NewForm,
): Promise<RecordOf<'Form'>> {
  const form = await saveForm(draft, c)
  return isDraft ? form : publishForm({ formId: form.id, makePublic }, c)
}
