import { expect, test } from 'vitest'
import admin from '#server/admin/feature.ts'
import definitions from '#server/forms/definitions/feature.ts'
import { sampleSchema } from '#server/forms/shared/formSchema.ts'
import spaces from '#server/spaces/feature.ts'
import workspaces from '#server/workspaces/feature.ts'
import { openTestDoor } from '#tests/door.ts'

const { call } = await openTestDoor([admin, definitions, spaces, workspaces])
async function ask(person: string, name: string, input: object) {
  const answer = await call(person, `POST /functions/${name}`, input)
  return answer.data ?? answer
}
const addList = (list_type: string) =>
  call('ada', 'POST /entities/List', { name: list_type, space_id: 'studio', list_type })

test('a draft goes on from what somebody has seen, and only its maker and the owner change it', async () => {
  const { id: target_list_id } = await addList('form')
  const draft = { target_list_id, schema_json: { ...sampleSchema, title: ' ' } }
  const form = await ask('ada', 'saveForm', draft)
  expect(form).toMatchObject({ name: 'New Form', target_list_id })
  const change = { ...draft, formId: form.id, base: form.record_revision }
  expect(await ask('bea', 'saveForm', change)).toBe('403 FORBIDDEN')
  const saved = await ask('ada', 'saveForm', change)
  expect(await ask('ada', 'saveForm', change)).toBe('409 STALE')
  expect(saved.current_version_id).toBeUndefined()
  expect(await ask('bea', 'getFormAccessSummary', { formId: form.id })).toMatchObject({ can_manage: false })
  const { id } = await addList('list')
  expect(await ask('ada', 'saveForm', { ...draft, target_list_id: id })).toBe('409 NO_FORM_LIST')
  const other = { ...draft, name: 'Other', target_list_id: id }
  expect(await call('ada', 'POST /entities/Form', other)).toBe('409 NO_FORM_LIST')
  const move = await call('ada', `PATCH /entities/Form/${form.id}`, { target_list_id: id })
  expect(move).toBe('409 NO_FORM_LIST')
})

test('people never get a form with a condition that nobody has finished', async () => {
  const { id: target_list_id } = await addList('form')
  const rule = { targetFieldId: 'name', sourceFieldId: 'name', operator: 'equals' }
  const withRule = (value: string) => ({
    ...sampleSchema,
    settings: { workflow: { conditionalRules: [{ ...rule, value }] } },
  })
  const { id: formId } = await ask('ada', 'saveForm', { target_list_id, schema_json: withRule(' ') })
  const publish = () => ask('ada', 'publishForm', { formId, makePublic: false })
  expect(await publish()).toBe('400 CONDITION_UNFINISHED')
  await ask('ada', 'saveForm', { formId, target_list_id, schema_json: withRule('Ada') })
  expect(await publish()).toMatchObject({ status: 'PUBLISHED' })
})

test('nobody publishes a form that shows something by an option which is gone', async () => {
  const { id: target_list_id } = await addList('form')
  const publish = async (options: string[], operator: string, value = 'Large') => {
    const elements = [
      { id: 'size', type: 'MULTISELECT', label: 'Size', options },
      { id: 'price', type: 'NUMBER', label: 'Price' },
    ]
    const conditionalRules = [{ targetFieldId: 'price', sourceFieldId: 'size', operator, value }]
    const pages = [{ id: 'page', title: 'Page', elements }]
    const schema_json = { ...sampleSchema, pages, settings: { workflow: { conditionalRules } } }
    const { id: formId } = await ask('ada', 'saveForm', { target_list_id, schema_json })
    const answer = await ask('ada', 'publishForm', { formId, makePublic: false })
    return answer.status ?? answer
  }
  expect(await publish(['Small', 'Huge'], 'equals')).toBe('400 OPTION_GONE')
  expect(await publish(['Small', 'Huge'], 'not_contains')).toBe('400 OPTION_GONE')
  expect(await publish(['Small', 'Extra large'], 'contains')).toBe('PUBLISHED')
  expect(await publish(['10', '20'], 'greater_than', '15')).toBe('PUBLISHED')
})
