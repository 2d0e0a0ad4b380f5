/*
 * Checks that a form response can be turned into a ticket with its customer, and that a colleague
 * looking at the same response sees it happen. The form, its list and the answers are set up
 * through requests; the review itself is done in the browser. Ada connects the response while
 * Bea's page stays open, and the stored customer is read at the end.
 */
import { afterAll, beforeAll, expect, test } from 'vitest'
import { openCrmServer } from '#tests/crmServer.ts'
import { ask, visit } from '#tests/journey.ts'

let server: Awaited<ReturnType<typeof openCrmServer>>
beforeAll(async () => void (server = await openCrmServer())) // once the application is built
afterAll(() => server.stop())

test('what Sara has answered in a form becomes a ticket, and Bea, who has it open too, is led there', async () => {
  const ada = await visit('about:blank', { person: 'ada' }, server)
  // Unwraps the data of function calls. The entity requests below go through ask directly, as
  // their answers have no such wrapper.
  const call = async (name: string, input: object) => (await ask(ada, 'ada', `/functions/${name}`, input)).data
  await call('configureQueue', { name: 'Help', timezone: 'UTC' })
  // The form needs this ID, so the list has to be created first.
  const { id: target_list_id } = await ask(ada, 'ada', '/entities/List', {
    name: 'Inquiries',
    space_id: 'studio',
    list_type: 'form',
  })
  // These IDs are the keys under which the answers are sent further down, so both have to change
  // together.
  const elements = [
    { id: 'name', type: 'TEXT', label: 'Your name' },
    { id: 'email', type: 'EMAIL', label: 'Email' },
    { id: 'wish', type: 'TEXT', label: 'What do you need?' },
  ]
  const schema_json = {
    title: 'Help',
    pages: [{ id: 'page', title: 'Page', elements }],
    settings: { workflow: { approvers: ['bea@example.com'] } }, // so Bea reads it too
  }
  const { id: formId } = await ask(ada, 'ada', '/entities/Form', { name: 'Help', target_list_id, schema_json })
  // Publishing yields the version that the response must name, so it comes before the submission.
  const { current_version_id: versionId } = await call('publishForm', { formId, makePublic: false })
  const answers = { name: 'Sara', email: 'sara@example.com', wish: 'A longer rope' }
  const { id } = await call('submitFormResponse', { formId, versionId, answers })

  const place = `/CRM?section=forms-intake&form=${formId}&response=${id}`
  const bea = await visit(place, { person: 'bea' }, server)
  // Makes sure Bea saw the response while it was still open to review. Otherwise the later notice
  // could simply have been there from the start.
  await bea.getByRole('button', { name: 'Review customer and case connection' }).waitFor()
  await ada.goto('/CRM?section=forms-intake')
  await ada.getByRole('button', { name: 'Help', exact: true }).click()
  await ada.getByRole('main').getByRole('listitem').getByRole('button').first().click()
  await ada.getByText('A longer rope').first().waitFor()
  await ada.getByRole('button', { name: 'Review customer and case connection' }).click()
  const dialog = ada.getByRole('dialog')
  // Taken over from the answer to "Your name", without anybody typing it.
  expect(await dialog.getByRole('textbox', { name: 'Name', exact: true }).inputValue()).toBe('Sara')
  await dialog.getByRole('textbox', { name: 'Record title' }).fill('Longer rope')
  await dialog.getByRole('checkbox', { name: /^I have checked/ }).check()
  await dialog.getByRole('button', { name: 'Connect response' }).click()
  await dialog.waitFor({ state: 'detached' })
  await ada.getByText('This response was already reviewed and connected.').waitFor()
  await ada.getByRole('main').getByRole('listitem').getByText('Connected', { exact: true }).waitFor()

  // Bea has neither reloaded nor clicked, so the news has to come to her page by itself.
  await bea.getByText('This response was already reviewed and connected.').waitFor()
  await ada.getByRole('link', { name: 'Longer rope' }).click()
  await ada.getByRole('heading', { name: 'Longer rope' }).waitFor()
  // The ticket keeps the question with the answer, joined as label, colon and text.
  await ada.getByText('What do you need?: A longer rope').first().waitFor()
  const [sara] = await ask(ada, 'ada', '/entities/CrmCustomer/filter', { query: { name: 'Sara' } })
  // For arrays, toMatchObject also compares the length, so the email must be the customer's one
  // contact point.
  expect(sara.contact_points).toMatchObject([{ value: 'sara@example.com' }])
}, 120_000)
