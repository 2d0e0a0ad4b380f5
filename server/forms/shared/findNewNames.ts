import type { RecordOf } from '#common/core/records.ts'
import { renamedOptions } from '#common/fields/fieldValues.ts'
import { formSchemaElements } from '#common/forms/schema.ts'
import type { Reading } from '#server/core/feature.ts'

type Version = Pick<RecordOf<'FormVersion'>, 'schema_json'>

/** Which options of a form have got another name from one version to the next, by the field. */
export function renamedIn(before: Version | undefined, after: Version) {
  const earlier = new Map(formSchemaElements(before?.schema_json).map(({ id, options = [] }) => [id, options]))
  return new Map(
    formSchemaElements(after.schema_json).flatMap(({ id, options = [] }) => {
      const names = new Map(Object.entries(renamedOptions(earlier.get(id) ?? [], options)))
      return names.size ? [[id, names] as const] : []
    }),
  )
}

/** How the options that somebody has chosen are called by now: a response keeps the names that they had. */
export async function findNewNames(
  inside: Pick<Reading, 'list'>,
  { form_id, version_id }: Pick<RecordOf<'FormResponse'>, 'form_id' | 'version_id'>,
) {
  const [form] = await inside.list('Form', { query: { id: form_id } })
  const isNewest = !form || form.current_version_id === version_id
  const versions = isNewest
    ? []
    : await inside.list('FormVersion', { query: { form_id }, sort: 'created_date', limit: 10_000 })
  const since = versions.slice(versions.findIndex(({ id }) => id === version_id))
  const steps = since.slice(1).map((version, at) => renamedIn(since[at], version))
  return <Value>(field: string, name: Value) =>
    steps.reduce<unknown>((known, renamed) => renamed.get(field)?.get(known as string) ?? known, name) as Value
}
