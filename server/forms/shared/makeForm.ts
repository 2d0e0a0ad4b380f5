import type { RecordOf } from '#common/core/records.ts'
import type { FormDraft } from '#common/forms/definitions/functions.ts'
import type { Changing } from '#server/core/feature.ts'
import { publishForm } from '#server/forms/definitions/publishForm.ts'
import { saveForm } from '#server/forms/definitions/saveForm.ts'

interface NewForm extends Omit<FormDraft, 'formId' | 'base'> {
  /** Whoever has its link fills it in, without an account. */
  makePublic?: boolean
}

/** Makes a form of a schema in a form list, and has people fill it in at once. The caller then looks after it. */
export async function makeForm(c: Changing, { makePublic = false, ...draft }: NewForm): Promise<RecordOf<'Form'>> {
  const { id } = await saveForm(draft, c)
  return publishForm({ formId: id, makePublic }, c)
}
