/*
 * Goes through a customer pipeline's deals on the board and in the list: moving, assigning,
 * filtering, saving views and adding. The tests share one server, started before the first and
 * stopped after the last. Each begins with `openDeals`, which sets up the pipeline on first use,
 * archives the deals noted in `made`, and saves and notes new ones. As `stages` and `made` carry
 * over from test to test, these have to run one after another.
 */
import type { Page } from 'playwright-core'
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { RecordOf } from '#common/core/records.ts'
import type { Server } from '#tests/app.ts'
import { openCrmServer } from '#tests/crmServer.ts'
import { ask, visit } from '#tests/journey.ts'

let server: Server
/**
 * The ids in the order in which the stages were given: 0 is Enquiry, 1 Offer, 2 Contract, 3 Won
 * and 4 Lost. Empty until `openDeals` has run once.
 */
let stages: string[]
/** Of the test before, or of a try before this one. */
const made: string[] = []

beforeAll(async () => {
  server = await openCrmServer()
})
// If the server could not be started there is nothing to stop, and the first error should stay the
// one that is seen.
afterAll(() => server?.stop())

/**
 * The stage is an index into `stages`, the amount a text with a decimal point, and the closing day
 * is written year first and may be left out.
 */
type Deal = [title: string, stage: number, amount: string, closing?: string]

/** Opens the deals as Ada sees them, with these as the only ones. */
async function openDeals(owner: string, deals: Deal[]) {
  // The page is Ada's whatever `owner` says; that only decides in whose name the deals are saved.
  const ada = await visit('about:blank', { person: 'ada' }, server)
  // Done once for the server, since later tests use the same ids. The names keep the order in
  // which they are written here, and the indexes in `Deal` rest on that.
  if (!stages) {
    const names = { Enquiry: 'OPEN', Offer: 'OPEN', Contract: 'OPEN', Won: 'WON', Lost: 'LOST' }
    const given = Object.entries(names).map(([name, category]) => ({ key: name, name, category, probability: 50 }))
    const { data } = await ask(ada, 'ada', '/functions/configurePipeline', { name: 'Sales', stages: given })
    stages = (data as RecordOf<'CrmPipeline'>).stages.map(({ id }) => id)
  }
  // `splice(0)` empties the array as it hands over the ids, so none of them is archived again by a
  // later call.
  for (const record_id of made.splice(0))
    await ask(ada, 'ada', '/functions/archiveRecord', { record_id, archived: true })
  for (const [title, stage, amount, expected_close] of deals) {
    const fields = { title, amount, expected_close, stage_id: stages[stage], currency: 'EUR', customer_id: 'linden' }
    const { data } = await ask(ada, owner, '/functions/saveRecord', { kind: 'DEAL', ...fields })
    made.push((data as RecordOf<'CrmRecord'>).id)
  }
  await ada.goto('/CRM?section=deals')
  return ada
}

/**
 * Cards and sums are sought within a column, so the same words in another one do not count.
 */
const column = (page: Page, name: string) => page.getByRole('region', { name, exact: true })

test('a deal goes to the next stage by mouse and by keyboard, and both columns add up for everybody', async () => {
  const ada = await openDeals('bea', [
    ['Spring order', 0, '1200.50'],
    ['Autumn order', 1, '300'],
  ])
  const bea = await visit('/CRM?section=deals', { person: 'bea' }, server)
  // Looked up anew at each use, so the card is found only once it stands in the named column.
  const card = (name: string) => column(ada, name).getByRole('button', { name: /Spring order/ })
  const [start, end] = [await card('Enquiry').boundingBox(), await column(ada, 'Offer').boundingBox()]
  await ada.mouse.move(start!.x + 30, start!.y + 15)
  await ada.mouse.down()
  // A short move starts the drag, and the long way follows only when the card is marked as
  // dragged. `steps` sends moves in between, as a hand would.
  await ada.mouse.move(start!.x + 45, start!.y + 25, { steps: 3 })
  await ada.locator('.board-card.is-dragged').waitFor()
  await ada.mouse.move(end!.x + 60, end!.y + 120, { steps: 10 })
  // What the drop would add is shown beforehand: the 1,200.50 of the card that hovers here. Once
  // dropped, it joins the 300 already there and makes 1,500.50, on Bea's page as well.
  await column(ada, 'Offer').getByText('+1,200.50').waitFor() // before it is dropped
  await ada.mouse.up()
  for (const page of [ada, bea]) {
    await column(page, 'Offer').getByText('1,500.50 EUR').waitFor()
    await column(page, 'Offer').getByText('Spring order').waitFor()
    // A column without deals shows no sum at all, not one of zero.
    expect(await column(page, 'Enquiry').getByText('EUR').count()).toBe(0)
  }

  await card('Offer').focus()
  await ada.keyboard.press('Space')
  await ada.locator('.board-card.is-dragged').waitFor()
  await ada.keyboard.press('ArrowRight')
  // The second Space drops the card where it is, so it has to wait until the arrow key has taken
  // effect.
  await column(ada, 'Contract').locator('.is-target').waitFor()
  await ada.keyboard.press('Space')
  for (const page of [ada, bea]) {
    // With one deal in a column, its own amount and the sum can be the same text, hence the first
    // match.
    await column(page, 'Contract').getByText('1,200.50 EUR').first().waitFor()
    await column(page, 'Offer').getByText('300 EUR').first().waitFor()
  }

  // From here on a save from Ada's page is refused without reaching the server. The card has to go
  // back to Contract, and its 1,200.50 with it.
  await ada.route('**/functions/saveRecord', route =>
    route.fulfill({ status: 409, json: { code: 'CRM_STAGE_GONE', message: 'This stage is no longer in use.' } }),
  )
  await card('Contract').focus()
  await ada.keyboard.press('Space')
  await ada.locator('.board-card.is-dragged').waitFor()
  await ada.keyboard.press('ArrowLeft')
  await column(ada, 'Offer').locator('.is-target').waitFor()
  await ada.keyboard.press('Space')
  await ada.getByText('This was not saved').first().waitFor()
  await column(ada, 'Contract').getByText('1,200.50 EUR').first().waitFor()
  await card('Contract').waitFor()
})

test('somebody ticks three deals and hands them on, and hears of each whether it was saved', async () => {
  const ada = await openDeals('ada', [
    ['Rope', 0, '10'],
    ['Sails', 0, '20'],
    ['Oars', 0, '30'],
  ])
  await ada.getByRole('button', { name: /^View:/ }).click()
  await ada.getByRole('menuitemradio', { name: 'List' }).click()
  // Changed since it was ticked, it would be refused.
  await ada.getByRole('checkbox', { name: 'Select: Rope' }).check()
  await ada.getByRole('button', { name: 'Edit title: Rope' }).click()
  await ada.getByRole('textbox', { name: 'Edit title' }).fill('Ropes')
  await ada.getByRole('button', { name: 'Save', exact: true }).click()
  // Renaming the deal has undone its tick. So all three are ticked below, this one under its new
  // title.
  await ada.getByRole('region', { name: 'Assign 1 selected case' }).waitFor({ state: 'detached' })
  for (const title of ['Ropes', 'Sails', 'Oars']) await ada.getByRole('checkbox', { name: `Select: ${title}` }).check()
  // The count is part of the name, so this finds nothing while only two are ticked. That is why
  // the button is then sought on the whole page.
  const panel = ada.getByRole('region', { name: 'Assign 3 selected cases' })
  expect(await panel.getByRole('listitem').allTextContents()).toEqual(['Ropes', 'Sails', 'Oars'])
  const apply = panel.getByRole('button', { name: 'Apply assignment' })
  const reviewed = panel.getByRole('checkbox', { name: /^I reviewed/ })
  await panel.getByRole('combobox', { name: 'New owner' }).click()
  await ada.getByRole('option', { name: /Bea/ }).click()
  await reviewed.check()
  await ada.getByRole('checkbox', { name: 'Select: Oars' }).uncheck()
  // What was looked through is no longer what would be done.
  expect(await ada.getByRole('button', { name: 'Apply assignment' }).isDisabled()).toBe(true)
  await ada.getByRole('checkbox', { name: 'Select: Oars' }).check()
  // The confirmation may or may not come back with the third deal; both are accepted here.
  if (!(await reviewed.isChecked())) await reviewed.check()
  await apply.click()
  const results = ada.getByRole('region', { name: 'Recent batch results' })
  // Each deal has a result of its own, so three of them have to say “Saved”.
  await expect.poll(() => results.getByText('Saved', { exact: true }).count()).toBe(3)
  const bea = await visit('/Inbox', { person: 'bea' }, server)
  // Bea gets one message for the three deals, and opens them from there.
  await bea.getByText('handed 3 of these to you').first().click()
  await bea.getByText('Open', { exact: true }).click()
  for (const title of ['Ropes', 'Sails', 'Oars']) await bea.getByText(title).first().waitFor()
})

test('a view that somebody keeps for colleagues changes what these see, but not what they search for', async () => {
  // Taken when the test runs, so that these deals fall into “This month” in whatever month that
  // is.
  const today = new Date().toISOString().slice(0, 10)
  const ada = await openDeals('bea', [
    ['Lamp now', 0, '10', today],
    ['Lamp later', 0, '20', '2031-01-01'],
    ['Chair now', 0, '30', today],
  ])
  await ada.getByRole('button', { name: 'Filters' }).click()
  await ada.getByRole('combobox', { name: 'Expected close' }).click()
  await ada.getByRole('option', { name: 'This month' }).click()
  await ada.keyboard.press('Escape')
  await ada.getByText('Chair now').waitFor()
  expect(await ada.getByText('Lamp later').count()).toBe(0)
  await ada.getByRole('button', { name: /^Saved view/ }).click()
  await ada.getByRole('button', { name: 'Save current view' }).click()
  await ada.getByRole('textbox', { name: 'View name' }).fill('This month')
  await ada.getByRole('combobox', { name: 'View visibility' }).click()
  await ada.getByRole('option', { name: 'Authorized CRM colleagues' }).click()
  await ada.getByRole('button', { name: 'Save', exact: true }).click()
  await ada.getByRole('button', { name: 'Saved view: This month' }).waitFor()
  await ada.getByRole('button', { name: /^Mine/ }).click()
  // Choosing “Mine” leaves the view, and the button loses the view's name. Without `exact`, “Saved
  // view: This month” would match too.
  await ada.getByRole('button', { name: 'Saved view', exact: true }).waitFor()

  const bea = await visit('/CRM?section=deals', { person: 'bea' }, server)
  await bea.getByRole('button', { name: 'Find by title' }).click()
  await bea.getByRole('searchbox', { name: 'Find by title' }).fill('Lamp')
  // Bea's search comes before the view and leaves the two lamps. The view then takes away Lamp
  // later, and Chair now has to stay away although it would fit the month: only Lamp now is left.
  await bea.getByText('Chair now').waitFor({ state: 'detached' })
  await bea.getByRole('button', { name: /^Saved view/ }).click()
  await bea.getByRole('combobox', { name: 'Saved view' }).click()
  await bea
    .getByRole('option', { name: /This month/ })
    .first() // a try before this one has left the same
    .click()
  await bea.getByText('Lamp later').waitFor() // until it is applied
  await bea.getByRole('button', { name: 'Apply view' }).click()
  await bea.getByText('Lamp later').waitFor({ state: 'detached' })
  await bea.getByText('Lamp now').waitFor()
  expect(await bea.getByText('Chair now').count()).toBe(0)
})

test('a list says by what it is narrowed, such as the days of a figure or a customer, and lets go of that', async () => {
  const ada = await openDeals('ada', [
    ['Spring order', 0, '10', '2031-03-01'],
    ['Autumn order', 0, '20', '2031-09-01'],
  ])
  // The order of 1 March falls on the first of these days, so it also shows that the range
  // includes its start.
  await ada.goto('/CRM?section=deals&dateField=expected_close&from=2031-03-01&until=2031-03-31')
  const [spring, autumn] = ['Spring order', 'Autumn order'].map(name => ada.getByRole('link', { name }))
  await spring!.waitFor()
  // Counted only when the other deal is there, as an empty list that is still loading would pass
  // as well.
  expect(await autumn!.count()).toBe(0)
  await ada.getByRole('button', { name: /^Remove filter: Expected close/ }).click()
  await autumn!.waitFor()

  await ada.getByRole('button', { name: 'Filters' }).click()
  await ada.getByRole('combobox', { name: 'Customer' }).click()
  await ada.getByRole('option', { name: 'Linden' }).click()
  await ada.keyboard.press('Escape')
  await ada.getByRole('button', { name: 'Remove filter: Customer: Linden' }).waitFor()
  // Both deals belong to this customer, so the filter must not hide them.
  await spring!.waitFor()

  await spring!.hover()
  // Each row can have such a button, so the row is picked by the link it contains.
  await ada.locator('.record-row', { has: spring }).getByRole('button', { name: 'More' }).click()
  await ada.getByRole('menuitem', { name: 'Archive' }).click()
  await spring!.waitFor({ state: 'detached' })
  await autumn!.waitFor()
})

test('what somebody adds on the board of a pipeline stands there, though another one is older', async () => {
  const ada = await openDeals('ada', [])
  const stage = { key: 'intake', name: 'Intake', category: 'OPEN', probability: 50 }
  // This second pipeline is younger than Sales, which the board shows at first.
  await ask(ada, 'ada', '/functions/configurePipeline', { name: 'Repairs', stages: [stage] })
  await ada.getByRole('button', { name: 'Sales', exact: true }).click()
  await ada.getByRole('menuitemradio', { name: 'Repairs' }).click()
  await column(ada, 'Intake').waitFor()
  await ada.getByRole('button', { name: 'Add deal' }).first().click()
  const dialog = ada.getByRole('dialog', { name: 'Add deal' })
  // The dialog names the pipeline and stage the deal will go to. This has to be the one on the
  // board, not the older Sales.
  await dialog.getByText('Repairs · Intake').waitFor()
  await dialog.getByRole('textbox', { name: 'Title' }).fill('New keel')
  await dialog.getByRole('combobox', { name: 'Customer' }).click()
  await ada.getByRole('option', { name: 'Linden' }).first().click()
  await dialog.getByRole('button', { name: 'Save' }).click()
  await column(ada, 'Intake').getByText('New keel').waitFor()
})
