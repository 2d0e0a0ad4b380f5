import { correctResponse } from '#server/forms/workflow/corrections.ts'
import { numberFieldsOf, withNumbers } from '#server/forms/workflow/officialNumbers.ts'
import { takeOpenResponse } from '#server/forms/workflow/readers.ts'
import type { NumberedRecords } from '#server/office/shared/numberedRecord.ts'

/** Whoever looks after a response registers it. */
export const numberedResponses: NumberedRecords<'FormResponse'> = {
  async namesOf(responses, c) {
    const query = { id: responses.map(({ form_id }) => form_id) }
    const forms = await c.asSystem.list('Form', { query, projection: 'row', limit: 1000 })
    return responses.map(
      ({ form_id, correspondence }) => correspondence?.subject || forms.find(({ id }) => id === form_id)?.name || '',
    )
  },
  async change(c, id, changeOf) {
    await c.check('FormResponse', id, 'MANAGE')
    const response = await takeOpenResponse(c, id)
    return c.asSystem.update('FormResponse', id, await changeOf(response))
  },
  async readFields({ version_id, submitted_data }, c) {
    return numberFieldsOf((await c.asSystem.get('FormVersion', version_id)).schema_json, submitted_data)
  },
  isFinal: () => false,
  keep: withNumbers,
  subjectOf: ({ content_revision: revision, corrects, corrected_by }) => ({ revision, corrects, corrected_by }),
  correct: correctResponse,
}
