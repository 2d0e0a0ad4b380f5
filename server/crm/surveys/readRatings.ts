import type { RecordOf } from '#common/core/records.ts'
import { unwrapFormAnswer } from '#common/forms/answers.ts'
import { type FormSchema, formSchemaElements } from '#common/forms/schema.ts'
import type { Reading } from '#server/core/feature.ts'

export const ratingIn = (schema: FormSchema) => formSchemaElements(schema).find(({ type }) => type === 'RATING')

/** How many of five stars customers have given in these responses, by the ids of those with any. */
export async function readRatings(
  responses: readonly Pick<RecordOf<'FormResponse'>, 'id' | 'version_id' | 'submitted_data'>[],
  c: Pick<Reading, 'asSystem'>,
) {
  const ids = [...new Set(responses.map(({ version_id }) => version_id))]
  const versions = ids.length ? await c.asSystem.list('FormVersion', { query: { id: ids }, limit: ids.length }) : []
  const fieldOf = new Map(versions.map(({ id, schema_json }) => [id, ratingIn(schema_json)]))
  return new Map(
    responses.flatMap(({ id, version_id, submitted_data }) => {
      const field = fieldOf.get(version_id)
      const stars = field && Number(unwrapFormAnswer(submitted_data[field.id]))
      return stars ? [[id, stars] as const] : []
    }),
  )
}
