/*
 * Goes through single customer records: access for one colleague, simultaneous edits, leads that
 * become deals, lost connections and lost answers. One server with one pipeline serves all tests,
 * and what they add stays there, so each uses titles of its own. Preparation and changes from
 * elsewhere go through `call` and `write`, straight to the server, while the browser does what is
 * being tested.
 */
import type { Page } from 'playwright-core'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { openCrmServer } from '#tests/crmServer.ts'
import { visit } from '#tests/journey.ts'

let server: Awaited<ReturnType<typeof openCrmServer>>
const customer_id = 'linden'
/**
 * Filled before the first test. The first one, Enquiry, is where `addDeal` puts its deals.
 */
let stages: { id: string; name: string }[]

/** Does something in somebody's name, once. */
async function call(person: string, name: string, input: object, method = 'POST') {
  // Each call has a new idempotency key, so two calls with the same content are not taken for one
  // sent twice.
  const answer = await fetch(`${server.address}/api/${name}`, {
    method,
    headers: {
      authorization: `Bearer ${person}`,
      'x-workspace-id': 'workspace',
      'content-type': 'application/json',
      'idempotency-key': `journey-${crypto.randomUUID()}`,
    },
    body: JSON.stringify(input),
  })
  // A refusal fails the test right here, so callers can use the answer without looking at its
  // status.
  expect(answer.ok).toBe(true)
  return answer.json()
}
/**
 * Functions wrap their result in `data`. Other addresses, such as those for workspaces and
 * filters, answer without that and go through `call`.
 */
const write = async (person: string, name: string, input: object) =>
  (await call(person, `functions/${name}`, input)).data

beforeAll(async () => {
  server = await openCrmServer()
  const stage = (name: string, category: string) => ({ key: name.toLowerCase(), name, category, probability: 50 })
  const sales = { name: 'Sales', stages: [stage('Enquiry', 'OPEN'), stage('Offer', 'OPEN'), stage('Won', 'WON')] }
  stages = (await write('ada', 'configurePipeline', sales)).stages
})
afterAll(() => server.stop())

const addDeal = async (title: string) =>
  (await write('ada', 'saveRecord', { kind: 'DEAL', title, customer_id, stage_id: stages[0]!.id })).id as string
const pageOf = (id: string) => `/CRM?section=deals&record=${id}`
const openEditor = async (page: Page) => {
  // Without `exact`, any button with “more” somewhere in its name would match as well.
  await page.getByRole('button', { name: 'More', exact: true }).click()
  await page.getByRole('menuitem', { name: 'Edit' }).click()
}

test('whoever is let into one deal finds this one alone, and it leaves their screen when they lose it', async () => {
  const id = await addDeal('Spring order')
  // This second deal is there only so that Bea can be shown not to find it.
  await addDeal('Autumn order')
  const ada = await visit(pageOf(id), { person: 'ada' }, server)
  await ada.getByRole('button', { name: 'Individual access' }).click()
  const dialog = ada.getByRole('dialog', { name: 'Individual access' })
  await dialog.getByLabel('Find a colleague by email').click()
  await ada.getByRole('option', { name: /Bea/ }).click()
  await dialog.getByRole('button', { name: 'Save' }).click()
  await dialog.waitFor({ state: 'detached' })

  const bea = await visit('/CRM?section=deals', { person: 'bea' }, server)
  // Waited for first; before the list has loaded, the other deal would be missing in any case.
  await bea.getByText('Spring order').first().waitFor()
  expect(await bea.getByText('Autumn order').count()).toBe(0)
  await bea.keyboard.press('Control+k')
  await bea.getByRole('combobox').fill('order')
  await bea.getByRole('option', { name: /Spring order/ }).click()
  await bea.getByRole('heading', { name: 'Spring order' }).waitFor()
  // She may read the deal but not move it, so the button for that is not offered.
  expect(await bea.getByRole('button', { name: 'Move stage' }).count()).toBe(0)

  await ada.getByRole('button', { name: 'Individual access' }).click()
  await dialog.getByRole('button', { name: 'Remove access of Bea' }).click()
  await dialog.getByRole('button', { name: 'Save' }).click()
  // Bea does nothing here: her open page has to notice by itself that the deal has been taken from
  // her.
  await bea.getByRole('heading', { name: 'This is not here' }).waitFor()
  expect(await bea.getByText('Spring order').count()).toBe(0)
})

test('two people edit one deal at once: the second is told what has changed, and loses no word', async () => {
  const id = await addDeal('Boats')
  const ada = await visit(pageOf(id), { person: 'ada' }, server)
  await ada.getByRole('heading', { name: 'Boats' }).waitFor()
  await openEditor(ada)
  const dialog = ada.getByRole('dialog', { name: 'Edit deal' })
  await dialog.getByLabel('Title').fill('Boats for the school')
  // A change from elsewhere while the form is open. It touches the title, which is also being
  // edited here, and the amount, which is not. The form has to show the other title and leave the
  // typed one in place; after saving, the typed title stands beside the amount of 120.
  await write('ada', 'saveRecord', { record_id: id, title: 'Boats for the island', amount: '120' })
  await dialog.getByText('Boats for the island').waitFor()
  expect(await dialog.getByLabel('Title').inputValue()).toBe('Boats for the school')
  await dialog.getByRole('button', { name: 'Save' }).click()
  await ada.getByRole('heading', { name: 'Boats for the school' }).waitFor()
  await ada.getByText(/^120/).first().waitFor() // what the other one has changed stays
})

test('a lead becomes a deal that leads back to it, from other workspaces too, and its timeline says so', async () => {
  const lead = await write('ada', 'saveRecord', { kind: 'LEAD', title: 'Crew boat', customer_id })
  const ada = await visit(`/CRM?section=leads&record=${lead.id}`, { person: 'ada' }, server)
  await ada.getByRole('button', { name: 'Convert to deal' }).click()
  const dialog = ada.getByRole('dialog')
  await dialog.getByRole('button', { name: /Convert/ }).click()
  await dialog.waitFor({ state: 'detached' })
  // After the conversion the page shows the deal, and this link leads from it to the lead it came
  // from.
  await ada.getByRole('link', { name: 'Crew boat' }).first().click()
  const activity = ada.getByRole('region', { name: 'Customer activity' })
  await activity.getByText('Lead converted').waitFor()
  // The two words can stand on different lines, which a dot would not cross. They have to come in
  // this order, the old state before the new one.
  expect(await activity.getByRole('article').first().innerText()).toMatch(/New[\s\S]*Converted/)

  const { id } = await call('ada', 'workspaces', { name: 'Second home' })
  // Opening a channel of the new workspace makes it the current one. The lead belongs to the
  // first, and its address still has to open it.
  await ada.goto(`/Chat?channel=${id}-general`)
  await ada.getByRole('banner').getByText('Second home').waitFor()
  await ada.goto(`/CRM?section=leads&record=${lead.id}`)
  await ada.getByRole('heading', { name: 'Crew boat' }).waitFor()
})

test('without a connection what stands there is hidden, and with it the words of a note are back', async () => {
  const id = await addDeal('Night boat')
  const ada = await visit(pageOf(id), { person: 'ada' }, server)
  // More than one tab can have this name, and only the visible one can be clicked.
  await ada.getByRole('tab', { name: 'Private notes' }).locator('visible=true').click()
  const note = ada.getByRole('textbox', { name: 'Write a private note…' })
  await note.fill('They want it in March.')
  // The note has not been saved at this point, so its words are only on this page. They have to be
  // there again when the record comes back.
  await ada.context().setOffline(true)
  await ada.getByRole('heading', { name: 'Night boat' }).waitFor({ state: 'hidden' })
  await ada.context().setOffline(false)
  await ada.getByRole('heading', { name: 'Night boat' }).waitFor()
  expect(await note.inputValue()).toBe('They want it in March.')
  await ada.getByRole('button', { name: 'Save note' }).click()
  await ada.getByRole('tab', { name: 'Customer activity' }).locator('visible=true').click()
  await ada.getByRole('region', { name: 'Customer activity' }).getByText('They want it in March.').waitFor()
})

test.each(['Check original request', 'Cancel uncommitted request'])(
  'the answer to a new deal is lost: after a reload somebody can choose “%s”, and there is one or none',
  async answer => {
    const isChecked = answer.startsWith('Check')
    // The two rounds share a server, so each has its own title and the count at the end finds no
    // deal of the other.
    const title = `Lost ${isChecked ? 'answer' : 'question'}`
    const ada = await visit('/CRM?section=deals', { person: 'ada' }, server)
    await ada.getByRole('button', { name: 'Add deal' }).first().click()
    const dialog = ada.getByRole('dialog', { name: 'Add deal' })
    await dialog.getByLabel('Title').fill(title)
    await dialog.getByLabel('Customer').click()
    await ada.getByRole('option', { name: 'Linden' }).click()
    // For “Check” the request reaches the server and only the answer is lost; for “Cancel” it
    // never gets there. To the page both look like a broken connection. `times` limits this to the
    // first save, so later requests go through.
    await ada.route(
      '**/functions/saveRecord',
      route => (isChecked ? route.fetch() : Promise.resolve()).then(() => route.abort()),
      {
        times: 1,
      },
    )
    await dialog.getByRole('button', { name: 'Save' }).click()
    await dialog.getByRole('button', { name: answer }).waitFor()
    // The reload drops the dialog, so the open request has to be found again from what the device
    // has kept.
    await ada.reload()
    const open = ada.getByRole('complementary', { name: 'Unconfirmed requests' })
    await open.getByText('Lead, deal or ticket').waitFor() // the device keeps no titles
    await open.getByRole('button', { name: answer }).click()
    await open.waitFor({ state: 'detached' })
    // After “Check” there has to be exactly one deal, which shows that the request was not carried
    // out twice; after “Cancel” there is none.
    const { length } = await call('ada', 'entities/CrmRecord/filter', { query: { title } })
    expect(length).toBe(isChecked ? 1 : 0)
  },
)
