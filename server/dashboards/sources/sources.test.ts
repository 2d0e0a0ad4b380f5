import { expect, test } from 'vitest'
import type { Feature } from '#server/core/feature.ts'
import { sampleSchema } from '#server/forms/shared/formSchema.ts'
import { openTestDoor } from '#tests/door.ts'

const features = import.meta.glob<Feature>(['/server/**/feature.ts', '!/server/core/**'], {
  import: 'default',
  eager: true,
})
const { call, door } = await openTestDoor(Object.values(features))

test('responses to forms are counted as far as somebody may read them, and only in the ways that there are', async () => {
  const { id: target_list_id } = await call('ada', 'POST /entities/List', {
    name: 'Supplies',
    space_id: 'studio',
    list_type: 'form',
  })
  const draft = { target_list_id, schema_json: sampleSchema }
  const { id: form_id, name } = (await call('ada', 'POST /functions/saveForm', draft)).data
  await door.change({ account: 'ada', email: 'ada@example.com' }, async c => {
    const inside = c.systemIn('workspace')
    const { id: version_id } = await inside.create('FormVersion', { form_id, schema_json: sampleSchema })
    for (const [at, reader] of ['bea@example.com', 'bea@example.com', 'ada@example.com'].entries())
      await inside.create('FormResponse', {
        id: `response-${at}`,
        form_id,
        version_id,
        submitted_data: {},
        content_revision: 1,
        reader_emails: [reader],
        corrected_by: at === 0 ? 'response-1' : null,
      })
  })
  const count = (person: string, group: string, source = 'forms') =>
    call(person, 'POST /functions/getSourceChart', { source, group, measure: 'responses', timeZone: 'UTC' })
  const month = new Date().toISOString().slice(0, 7)
  expect(await count('bea', 'form')).toEqual({ data: [{ key: form_id, name, count: 1 }] })
  expect(await count('ada', 'month')).toEqual({ data: [{ key: month, count: 2 }] })
  expect(await count('bea', 'submitted_by')).toBe('400 WRONG_INPUT')
  expect(await count('bea', 'form', 'crm')).toBe('400 WRONG_INPUT')
})
