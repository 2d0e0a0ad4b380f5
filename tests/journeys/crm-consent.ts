/*
 * Tests how marketing consent and proposed corrections travel between browser pages that are open
 * at the same time. One server serves both tests, and its setup gives the same phone number to a
 * person and to the company linden. The first test relies on that to see an opt-out reach the
 * other customer's page, the second to meet a shared contact when the old number is restored.
 */
import type { Page } from 'playwright-core'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { openCrmServer } from '#tests/crmServer.ts'
import { visit } from '#tests/journey.ts'

let server: Awaited<ReturnType<typeof openCrmServer>>
const value = '+49 40 5550 172'

let sara: string
beforeAll(async () => {
  server = await openCrmServer()
  const contact_points = [{ kind: 'PHONE', value }]
  ;({ id: sara } = await server.call('saveCustomer', { kind: 'PERSON', name: 'Sara', contact_points }))
  // The number already belongs to the first customer, so this save carries a review that names
  // her. Her id must be known by then, which fixes the order of the two saves.
  const duplicate_review = { customer_ids: [sara], reason: 'Her own company' }
  await server.call('saveCustomer', { customer_id: 'linden', contact_points, duplicate_review })
})
afterAll(() => server?.stop())

const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click()
const marketing = (page: Page) => page.getByRole('listitem').filter({ hasText: /^Marketing/ })
const fill = (page: Page, label: string, text: string) => page.getByRole('dialog').getByLabel(label).fill(text)

test('an opt-out shows at once wherever the number stands, and ends only with a re-subscription', async () => {
  const page = await visit(`/CRM?section=contacts&customer=${sara}`, { person: 'ada' }, server)
  const company = await visit('/CRM?section=companies&customer=linden', { person: 'ada' }, server)
  await marketing(company).getByText('Not recorded').waitFor()

  await press(page, `Record: ${value}, Marketing`)
  await page.getByRole('dialog').getByLabel('Consent status').click()
  await page.getByRole('option', { name: 'Opted out' }).click()
  await fill(page, 'Evidence, method and time of customer instruction', 'She has called')
  await press(page, 'Save')
  await marketing(page).getByText('Opted out').waitFor()
  await marketing(company).getByText('Opted out').waitFor()

  await press(page, `Review re-subscription: ${value}, Marketing`)
  await fill(page, 'New customer instruction evidence', 'She has written to us')
  await fill(page, 'Evidence that this person controls this contact method', 'From this number')
  // The label already says UTC, so the closing Z is cut off: 12:00:00.000Z becomes 12:00:00.000.
  await fill(page, 'Customer instruction time (UTC)', new Date().toISOString().slice(0, -1))
  await page.getByRole('dialog').getByRole('checkbox').check()
  await press(page, 'Approve reviewed re-subscription')
  await marketing(page).getByText('Permitted').waitFor()
  // The re-subscription holds for her alone: the company keeps its opt-out though the number is
  // the same.
  expect(await marketing(company).getByText('Opted out').count()).toBe(1)
})

test('whoever may not edit a customer proposes a correction, and whoever may decides', async () => {
  const to = `/CRM?section=contacts&customer=${sara}`
  const bea = await visit(to, { person: 'bea' }, server)
  const ada = await visit(to, { person: 'ada' }, server)
  await press(bea, 'Propose a correction')
  await fill(bea, 'International phone', '+49 40 5550 199')
  await fill(bea, 'Source, authorization and reason for change', 'Her new card')
  await press(bea, 'Submit for review')
  await bea.getByText('Waits for a decision').waitFor()

  const decide = async (name: string) => {
    await press(ada, name)
    await fill(ada, 'Decision evidence', 'She has said so')
    // Looked up inside the dialog, because the button that opened it has the same name.
    await ada.getByRole('dialog').getByRole('button', { name }).click()
  }
  await decide('Accept and apply')
  const points = bea.getByRole('list', { name: 'Contact ways' })
  await points.getByText('+49 40 5550 199').waitFor()
  // A count does not wait, so it comes after the new number has reached this page.
  expect(await bea.getByRole('button', { name: 'Undo safely' }).count()).toBe(0)
  await decide('Undo safely')
  await ada.getByText('A contact is shared.').waitFor() // her company has the old number too
  // The first press only brought up the notice about the shared number; this second one goes
  // through with the undo.
  await ada.getByRole('dialog').getByRole('button', { name: 'Undo safely' }).click()
  await points.getByText(value).waitFor()
})
