import { beforeAll, expect, test } from 'vitest'
import admin from '#server/admin/feature.ts'
import fields from '#server/fields/feature.ts'
import definitions from '#server/forms/definitions/feature.ts'
import lists from '#server/forms/lists/feature.ts'
import submissions from '#server/forms/submissions/feature.ts'
import workflow from '#server/forms/workflow/feature.ts'
import inbox from '#server/inbox/feature.ts'
import notifications from '#server/notifications/feature.ts'
import office from '#server/office/organization/feature.ts'
import roles from '#server/roles/feature.ts'
import sharing from '#server/sharing/feature.ts'
import spaces from '#server/spaces/feature.ts'
import tasks from '#server/tasks/feature.ts'
import workflows from '#server/workflows/feature.ts'
import workspaces from '#server/workspaces/feature.ts'
import { openTestDoor } from '#tests/door.ts'

const features = [workspaces, roles, spaces, tasks, office, notifications, inbox, definitions, submissions, workflow]
const { call } = await openTestDoor([...features, lists, admin, fields, sharing, workflows])
async function ask(person: string, name: string, input: object) {
  const answer = await call(person, `POST /functions/${name}`, input)
  return answer.data ?? answer
}
const overview = (person: string) => ask(person, 'getFormsOverview', { workspace_id: 'workspace' })

beforeAll(async () => {
  await call('ada', 'POST /entities/List', { id: 'surveys', name: 'Surveys', space_id: 'studio', list_type: 'form' })
  for (const [maker, id] of Object.entries({ ada: 'charter', bea: 'lunch' })) {
    const elements = [{ id: 'name', type: 'TEXT', label: 'Name' }]
    const schema_json = { title: id, pages: [{ id: 'page', title: 'Page', elements }], settings: {} }
    await call(maker, 'POST /entities/Form', { id, name: id, target_list_id: 'surveys', schema_json })
    const { current_version_id: versionId } = await ask(maker, 'publishForm', { formId: id, makePublic: true })
    for (const sender of ['ada', 'bea', 'bea'])
      await ask(sender, 'submitFormResponse', { formId: id, versionId, answers: { name: sender } })
    await ask('nobody', 'submitFormResponsePublic', { formId: id, versionId, answers: { name: 'Leila' } })
  }
})

test('people learn what has come in for their own forms alone, and the owner for all', async () => {
  const figures = (form_id: string) => ({
    form_id,
    response_count: 4,
    submitter_count: 2,
    submitters: ['bea@example.com', 'ada@example.com'],
  })
  expect(await overview('bea')).toMatchObject({ responses: 4, unique_submitters: 2, by_form: [figures('lunch')] })
  expect((await overview('bea')).recent.map((each: { form_id: string }) => each.form_id)).toEqual(
    Array(4).fill('lunch'),
  )
  const { by_form, recent, ...totals } = await overview('ada')
  expect(totals).toEqual({ responses: 8, unique_submitters: 2 })
  expect(by_form).toEqual(expect.arrayContaining([figures('charter'), figures('lunch')]))
  expect(recent).toHaveLength(5)
  expect(await overview('gil')).toMatchObject({ responses: 0, by_form: [], recent: [] })
  expect(await ask('bea', 'countFormResponses', { form_id: 'lunch' })).toEqual({ responses: 4, requests: 0 })
  expect(await ask('bea', 'countFormResponses', { form_id: 'charter' })).toBe('403 FORBIDDEN')
})

test('a copy of a form list has drafts of the forms that its maker looks after', async () => {
  const { data } = await call('ada', 'POST /functions/duplicatePlace', { kind: 'List', id: 'surveys' })
  const query = { target_list_id: data.lists[0].id }
  const copies = await call('ada', 'POST /entities/Form/filter', { query })
  expect(copies.map(({ name }: { name: string }) => name).toSorted()).toEqual(['charter', 'lunch'])
  expect(copies[0]).toMatchObject({ created_by: 'ada@example.com' })
  expect(copies[0].status).toBeUndefined()
})

test('people give stars to their own forms and to those that they fill in, which nobody else sees, and which go with the form', async () => {
  const stars = async (person = 'bea') =>
    (await call(person, 'GET /entities/FormStar')).map(({ form_id }: { form_id: string }) => form_id).toSorted()
  for (const form_id of ['charter', 'lunch']) await call('bea', 'POST /entities/FormStar', { form_id })
  expect(await stars()).toEqual(['charter', 'lunch'])
  expect(await stars('ada')).toEqual([])
  await call('bea', 'DELETE /entities/Form/lunch')
  expect(await stars()).toEqual(['charter'])
})
