/*
 * Follows what is connected with a deal from one page to another: documents, worked time and form
 * responses. The three tests share one server, so each makes a deal with `prepareDeal` under a
 * title of its own and later finds it by that title. Preparation goes out as requests through
 * `call` and `ask`; the connections themselves are then read on pages of Ada or Bea. Where a page
 * is already open when something changes, the wait after it expects the change to arrive without a
 * reload.
 */
import { afterAll, beforeAll, expect, test } from 'vitest'
import { openCrmServer } from '#tests/crmServer.ts'
import { ask, visit } from '#tests/journey.ts'
import { taskEdit } from '#tests/taskEdit.ts'

let server: Awaited<ReturnType<typeof openCrmServer>>
beforeAll(async () => {
  server = await openCrmServer()
})
// If opening the server failed, `server` is still undefined here; the `?.` keeps the clean-up from
// adding a second error to the first.
afterAll(() => server?.stop())

type Page = Awaited<ReturnType<typeof visit>>

/**
 * Answers of `/functions/` carry their result in `data`, which is unwrapped here; answers of
 * `/entities/` are the record itself, so the tests use `ask` for those.
 */
const call = async (page: Page, name: string, input: object) =>
  (await ask(page, 'ada', `/functions/${name}`, input)).data

/** A deal that Bea reads too. */
async function prepareDeal(page: Page, title: string) {
  const stages = [{ name: 'Enquiry', key: 'enquiry', category: 'OPEN', probability: 50 }]
  const pipeline = await call(page, 'configurePipeline', { name: `Way of ${title}`, stages })
  // The pipeline answers with the ids of its stages, and a deal needs such an id, so the pipeline
  // has to come first.
  const stage_id = pipeline.stages[0].id
  const { id } = await call(page, 'saveRecord', { kind: 'DEAL', title, customer_id: 'linden', stage_id })
  await call(page, 'shareRecord', { record_id: id, reader_emails: ['bea@example.com'], editor_emails: [] })
  return id as string
}

test('what belongs to a deal leads there and back, and others find no trace of what is closed to them', async () => {
  const ada = await visit('about:blank', { person: 'ada' }, server)
  const deal = await prepareDeal(ada, 'Spring order')
  const { id: list } = await ask(ada, 'ada', '/entities/List', { name: 'Plans', space_id: 'studio' })
  const doc = { scope_type: 'LIST', scope_id: list, body_rich: '' }
  // Both documents lie in the same list and differ in `is_private` alone, so that flag decides
  // what Bea may find below.
  await call(ada, 'createDoc', { ...doc, title: 'Prices', is_private: true })
  await call(ada, 'createDoc', { ...doc, title: 'Terms' })

  await ada.goto(`/CRM?section=deals&record=${deal}`)
  const work = ada.getByRole('region', { name: 'Connected work' })
  async function connect(kind: string, title: string) {
    await work.getByRole('button', { name: 'Connect existing work' }).click()
    const dialog = ada.getByRole('dialog', { name: 'Connect existing work' })
    await dialog.getByRole('combobox', { name: 'Application' }).click()
    await ada.getByRole('option', { name: kind, exact: true }).click()
    await dialog.getByRole('combobox', { name: 'Find by name or title' }).fill(title)
    await dialog.getByRole('option', { name: title }).click()
    await dialog.getByRole('button', { name: 'Connect record' }).click()
    // The dialog has done its work once the link stands in the region; until then the next
    // connection is not begun.
    await work.getByRole('link', { name: title }).waitFor()
  }
  // Bea's page is open before anything is connected, so what she sees next has to reach a page
  // that is already there.
  const bea = await visit(`/CRM?section=deals&record=${deal}`, { person: 'bea' }, server)
  // The closed document goes first: when Bea's page shows the later one, the earlier has had its
  // chance to appear, and its absence means something.
  await connect('Document', 'Prices')
  await connect('Document', 'Terms')

  const shared = bea.getByRole('region', { name: 'Connected work' })
  await shared.getByRole('link', { name: 'Terms' }).waitFor()
  expect(await shared.innerText()).not.toContain('Prices')
  // The number must not betray the hidden document either: two are connected, and Bea reads 1.
  expect(await shared.locator('.record-count').innerText()).toBe('1')
  await shared.getByRole('link', { name: 'Terms' }).click()
  // `shared` is looked up anew at each use, so it still works after Bea has gone to the document
  // and back.
  await bea.getByRole('link', { name: 'Customer records: Spring order' }).click()
  await bea.getByRole('heading', { name: 'Spring order' }).waitFor()

  await work.getByRole('button', { name: 'Remove connection: Terms' }).click()
  await shared.getByRole('link', { name: 'Terms' }).waitFor({ state: 'detached' })
  await ada.getByRole('button', { name: 'Undo' }).click()
  await shared.getByRole('link', { name: 'Terms' }).waitFor()
})

test('from the time that they have worked, people get to the customer for whom it was', async () => {
  const ada = await visit('about:blank', { person: 'ada' }, server)
  const record_id = await prepareDeal(ada, 'Autumn order')
  const { id: list_id } = await ask(ada, 'ada', '/entities/List', { name: 'Visits', space_id: 'studio' })
  await ask(ada, 'ada', '/tasks/measure/edits', taskEdit({ title: 'Measure', list_id }, 'create'))
  await call(ada, 'linkResource', { record_id, source_entity: 'Task', source_id: 'measure', linked: true })
  const end_at = new Date().toISOString()
  // Counted back from the end, the entry lasts exactly 60,000 ms, one minute, and does not reach
  // into the future.
  const start_at = new Date(Date.parse(end_at) - 60_000).toISOString()
  const time = { task_id: 'measure', start_at, end_at, is_billable: true, note: '' }
  // The request leaves from Ada's page but is made as Bea, so the time is hers and stands in her
  // own timesheet.
  await ask(ada, 'bea', '/functions/addTimeEntry', time)

  const bea = await visit('/Timesheet', { person: 'bea' }, server)
  await bea.getByRole('tab', { name: 'Detailed' }).click()
  await bea.getByRole('tab', { name: 'Entries' }).click()
  await bea.locator('.timesheet-when').getByRole('button').click()
  await bea.getByRole('link', { name: 'Customer records: Autumn order' }).click()
  await bea.getByRole('heading', { name: 'Autumn order' }).waitFor()
})

test('the answers of a customer show in their deal, which says when somebody has changed them', async () => {
  const ada = await visit('about:blank', { person: 'ada' }, server)
  const deal = await prepareDeal(ada, 'Survey of Linden')
  const { id: target_list_id } = await ask(ada, 'ada', '/entities/List', {
    name: 'Surveys',
    space_id: 'studio',
    list_type: 'form',
  })
  const elements = [{ id: 'wish', type: 'TEXT', label: 'Their wish' }]
  const schema_json = { title: 'Wishes', pages: [{ id: 'page', title: 'Page', elements }], settings: {} }
  const { id: formId } = await ask(ada, 'ada', '/entities/Form', { name: 'Wishes', target_list_id, schema_json })
  const { current_version_id: versionId } = await call(ada, 'publishForm', { formId, makePublic: false })
  // The answers belong to the version that was just published, so publishing has to come before
  // this.
  const sent = await call(ada, 'submitFormResponse', { formId, versionId, answers: { wish: 'A longer barge' } })

  await ada.goto(`/CRM?section=deals&record=${deal}`)
  const responses = ada.getByRole('region', { name: 'Connected form responses' })
  await responses.getByRole('button', { name: 'Connect a form response' }).click()
  const dialog = ada.getByRole('dialog')
  await dialog.getByRole('option').first().click()
  await dialog.getByRole('button', { name: 'Connect record' }).click()
  await responses.getByRole('button', { name: 'Open connected response' }).click()
  await responses.getByText('A longer barge').last().waitFor()

  // Nobody has changed the response since it was sent, so its revision is still 1.
  const change = { expected_revision: 1, reason: 'They have called', answers: { wish: 'A wider barge' } }
  await call(ada, 'reviseFormResponse', { responseId: sent.id, ...change })
  // The deal stays open during the revision: it has to say that the answers differ from those that
  // were connected, and show the new ones too.
  await responses.getByText('Original response changed after review').waitFor()
  await responses.getByText('A wider barge').last().waitFor()
})
