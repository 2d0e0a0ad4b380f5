import type { EventContext } from '#common/automations/model/event.ts'
import { describeFormAnswers } from '#common/forms/describeFormAnswers.ts'
import { schemaAsSeen } from '#common/forms/visibleFormFields.ts'
import type { Reading } from '#server/core/feature.ts'

const LONGEST_DESCRIPTION = 100_000

/** What a task says that follows from responses: whoever does it reads there what was asked for, as far as the caller may. */
export async function taskOfResponse(
  c: Pick<Reading, 'list' | 'asSystem'>,
  { response_id, later_response_ids = [] }: EventContext,
) {
  if (!response_id) return {}
  const id = [response_id, ...later_response_ids]
  const responses = await c.list('FormResponse', { query: { id }, sort: 'created_date', limit: id.length })
  const answers: string[] = []
  for (const { version_id, submitted_data } of responses) {
    const { schema_json } = await c.asSystem.get('FormVersion', version_id)
    const seen = schemaAsSeen(schema_json, submitted_data)
    answers.push(...describeFormAnswers(seen, submitted_data, schema_json.language ?? 'en'))
  }
  const first = responses.find(({ id }) => id === response_id)
  return {
    ...(answers.length && { description: answers.join('\n').slice(0, LONGEST_DESCRIPTION) }),
    ...(first && { source_form_id: first.form_id, source_form_response_id: first.id }),
  }
}
