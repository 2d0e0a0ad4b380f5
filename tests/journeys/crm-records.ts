/*
 * Follows deals and leads through the moments in which work could be lost: an answer that never
 * comes, two changes at once, and a record archived while somebody is writing. The tests share one
 * server, and each prepares a pipeline and a customer of its own. What is typed happens in the
 * page, while the change that interferes is sent as a request past it, so the page has to learn of
 * it from the server. Then come checks of what the page kept and what was stored.
 */
import { afterAll, beforeAll, expect, test } from 'vitest'
import { openServer } from '#tests/app.ts'
import { ask, visit } from '#tests/journey.ts'

let server: Awaited<ReturnType<typeof openServer>>
beforeAll(async () => {
  server = await openServer({ PREVIEW_ACCOUNTS: '*' })
})
afterAll(() => server?.stop())

type Page = Awaited<ReturnType<typeof visit>>

/** A pipeline and a customer, whom each test needs. */
async function prepare(page: Page, customer: string) {
  const call = async (name: string, input: object) => (await ask(page, 'ada', `/functions/${name}`, input)).data
  const stage = { category: 'OPEN', probability: 50 }
  const stages = ['Enquiry', 'Offer'].map(name => ({ ...stage, name, key: name.toLowerCase() }))
  // The pipeline carries the customer's name, so the tests stay apart on the shared server and one
  // of them can find its pipeline again by that name.
  await call('configurePipeline', { name: `Sales to ${customer}`, stages })
  const { id } = await call('saveCustomer', { kind: 'COMPANY', name: customer, contact_points: [] })
  return { call, customer_id: id as string }
}
/**
 * Counts on the server instead of on the screen, so a deal that the page shows twice or leaves out
 * cannot distort the result.
 */
const countDeals = async (page: Page, title: string) =>
  (await ask(page, 'ada', '/entities/CrmRecord/filter', { query: { title, kind: 'DEAL' } })).length

test('a deal whose answer was lost is there once, or not at all, as its seller decides', async () => {
  const ada = await visit('about:blank', { person: 'ada' }, server)
  await prepare(ada, 'Linden')
  await ada.goto('/CRM?section=deals')

  async function addWithoutAnswer(title: string, { arrives }: { arrives: boolean }) {
    await ada.route('**/functions/saveRecord', async route => {
      // With arrives the server receives and handles the request, and without it the server hears
      // nothing. The page sees the same failure in both cases and cannot tell them apart.
      if (arrives) await route.fetch()
      await route.abort()
    })
    await ada.getByRole('button', { name: 'Add deal' }).first().click()
    const dialog = ada.getByRole('dialog', { name: 'Add deal' })
    await dialog.getByRole('textbox', { name: 'Title' }).fill(title)
    await dialog.getByRole('combobox', { name: 'Customer' }).click()
    await ada.getByRole('option', { name: 'Linden' }).first().click()
    await dialog.getByRole('button', { name: 'Save' }).click()
    // All stays as it was typed, and nothing of it can be changed.
    const typed = dialog.getByRole('textbox', { name: 'Title' })
    await expect.poll(() => typed.isDisabled()).toBe(true)
    expect(await typed.inputValue()).toBe(title)
    // The interception ends first, so that a later request for saving or checking gets through.
    // The reload then shows that the open request outlasts the page.
    await ada.unroute('**/functions/saveRecord')
    await ada.reload()
    return ada.getByRole('complementary', { name: 'Unconfirmed requests' })
  }

  const lost = await addWithoutAnswer('Never sent', { arrives: false })
  await lost.getByRole('button', { name: 'Cancel uncommitted request' }).click()
  await lost.waitFor({ state: 'detached' })
  expect(await countDeals(ada, 'Never sent')).toBe(0)

  const kept = await addWithoutAnswer('Spring order', { arrives: true })
  await kept.getByRole('button', { name: 'Check original request' }).click()
  await kept.waitFor({ state: 'detached' })
  await ada.getByText('Spring order', { exact: true }).first().waitFor()
  // One and not two: the check finds the deal that the server had already saved and does not add
  // it again.
  expect(await countDeals(ada, 'Spring order')).toBe(1)
})

test('a lead becomes a deal, and what both edit at once loses no word', async () => {
  const ada = await visit('about:blank', { person: 'ada' }, server)
  const { call, customer_id } = await prepare(ada, 'Elm')
  const lead = await call('saveRecord', { kind: 'LEAD', title: 'Boat fair', customer_id })
  await ada.goto(`/CRM?section=leads&record=${lead.id}`)
  await ada.getByRole('button', { name: 'Convert to deal' }).click()
  const conversion = ada.getByRole('dialog', { name: 'Convert to deal' })
  await conversion.getByRole('textbox', { name: 'Amount' }).fill('1,250.50')
  await conversion.getByRole('button', { name: 'Convert to deal' }).click()
  await ada.getByText('1,250.5').first().waitFor()
  // The address is read only once the amount is visible, when the page has moved on from the lead.
  // The deal has an id of its own, and the lead remains.
  const record_id = new URL(ada.url()).searchParams.get('record')
  expect(record_id).not.toBe(lead.id)

  await ada.getByRole('button', { name: 'More', exact: true }).last().click()
  await ada.getByRole('menuitem', { name: 'Edit' }).click()
  const editor = ada.getByRole('dialog', { name: 'Edit deal' })
  await editor.getByRole('textbox', { name: 'Title' }).fill('Two boats')
  // This changes title and amount, while only the title has been typed in the editor. After
  // saving, the title is the typed Two boats and the amount is 3,000, so a field left alone must
  // not go back to the 1,250.50 with which the editor opened.
  await call('saveRecord', { record_id, title: 'Three boats', amount: '3000' })
  await editor.getByText('Three boats').waitFor()
  await editor.getByRole('button', { name: 'Save' }).click()
  await editor.waitFor({ state: 'detached' })
  await ada.getByRole('heading', { name: 'Two boats' }).waitFor()
  await ada.getByText('3,000').first().waitFor()

  await ada.goto(`/CRM?section=leads&record=${lead.id}`)
  await ada.getByRole('link', { name: 'Open the deal' }).click()
  await ada.getByRole('heading', { name: 'Two boats' }).waitFor()
})

test('whoever writes about a deal keeps their words when somebody archives it, and is told', async () => {
  const ada = await visit('about:blank', { person: 'ada' }, server)
  const { call, customer_id } = await prepare(ada, 'Oak')
  // The pipeline is not among the things prepare returns, so it is looked up by name. This address
  // answers with the list itself, not with an object that holds it under data.
  const [pipeline] = await ask(ada, 'ada', '/entities/CrmPipeline/filter', { query: { name: 'Sales to Oak' } })
  const typed = { kind: 'DEAL', title: 'Ten oars', customer_id, stage_id: pipeline.stages[0].id }
  const { id: record_id } = await call('saveRecord', typed)
  await ada.goto(`/CRM?section=deals&record=${record_id}`)
  await ada.getByRole('tab', { name: 'Private notes' }).last().click()
  const note = ada.getByRole('textbox', { name: 'Write a private note…' })
  await note.fill('They paint them red')
  await call('archiveRecord', { record_id, archived: true })
  await ada.getByText('This was archived.').waitFor()
  expect(await note.inputValue()).toBe('They paint them red')

  // Once the deal is back the notice goes, and the words that were kept can be saved. The button
  // disappears when the note has been stored.
  await call('archiveRecord', { record_id, archived: false })
  await ada.getByText('This was archived.').waitFor({ state: 'detached' })
  await ada.getByRole('button', { name: 'Save note' }).click()
  await ada.getByRole('button', { name: 'Save note' }).waitFor({ state: 'detached' })
  await ada.getByRole('button', { name: 'More', exact: true }).last().click()
  await ada.getByRole('menuitem', { name: 'Edit' }).click()
  const editor = ada.getByRole('dialog', { name: 'Edit deal' })
  await editor.getByRole('textbox', { name: 'Title' }).fill('Twelve oars')
  // The same holds for the edit dialog: the new title is typed but not saved when the deal is
  // archived.
  await call('archiveRecord', { record_id, archived: true })
  await editor.getByText('This was archived.').waitFor()
  expect(await editor.getByRole('textbox', { name: 'Title' }).inputValue()).toBe('Twelve oars')
})

test('the list behind a number holds the deal that was won and archived since then', async () => {
  const ada = await visit('about:blank', { person: 'ada' }, server)
  const { call, customer_id } = await prepare(ada, 'Maple')
  // The only stage counts as won, so the deal is won as soon as it is created in it.
  const stages = [{ key: 'won', name: 'Renewed', category: 'WON', probability: 100 }]
  const pipeline = await call('configurePipeline', { name: 'Renewals', stages })
  const deal = { kind: 'DEAL', title: 'Old harbour', customer_id, stage_id: pipeline.stages[0].id, amount: '5' }
  const { id: record_id } = await call('saveRecord', deal)
  await call('archiveRecord', { record_id, archived: true })
  await ada.goto('/CRM?section=overview')
  await ada.getByRole('link', { name: 'Renewed' }).click()
  await ada.getByRole('button', { name: 'All 1', exact: true }).waitFor()
  // The deal is archived, so this filter alone lets it into the list. Without it the count of 1
  // falls to nothing.
  await ada.getByRole('button', { name: 'Remove filter: Archive: With won deals' }).click()
  await ada.getByText('Nothing fits these filters').waitFor()
})
