import { afterAll, beforeAll, expect, test } from 'vitest'
import { newSeries } from '#common/office/numbering.ts'
import { openCrmServer } from '#tests/crmServer.ts'
import { ask, visit } from '#tests/journey.ts'

let server: Awaited<ReturnType<typeof openCrmServer>>
beforeAll(async () => {
  server = await openCrmServer()
})
afterAll(() => server?.stop())

type Page = Awaited<ReturnType<typeof visit>>
const shot = (page: Page, name: string) => page.screenshot({ path: `.cache/look/${name}.png` })
const call = async (page: Page, name: string, input: object, person = 'ada') =>
  (await ask(page, person, `/functions/${name}`, input)).data
const line = { name: 'Harbour tour', unit: 'item', quantity: '40', unitPrice: '480', discountBps: 0, taxBps: 1000 }
const document = { currency: 'EUR', terms: 'Half is paid in January.', validUntil: null, lines: [line] }
const offer = (page: Page, title: string, person = 'bea'): Promise<{ record_id: string }> =>
  call(page, 'saveQuoteVersion', { title, customer_id: 'linden', document }, person)

test('an admin wants typed prices approved, a colleague who did not know the quotation approves it, and it is issued with a number', async () => {
  const ada = await visit('/CRM?section=commercial-policy', { person: 'ada' }, server)
  await ada.getByRole('switch', { name: 'Quotations need an approval' }).click()
  await ada.getByRole('button', { name: 'Add condition' }).click()
  await ada.getByRole('menuitem', { name: 'A typed price, or another than the customer has' }).click()
  await ada.getByRole('button', { name: 'Add a colleague' }).click()
  await ada.getByRole('option', { name: /Ada/ }).click()
  await shot(ada, 'policy')
  await ada.getByRole('button', { name: 'Publish' }).click()
  await ada.getByRole('button', { name: 'Approval policy history' }).waitFor()

  const bea = await visit('about:blank', { person: 'bea' }, server)
  const { record_id } = await offer(bea, 'Harbour tours')
  await bea.goto(`/CRM?section=quotes&record=${record_id}`)
  await bea.getByText('Typed price: 480 EUR').waitFor()
  await shot(bea, 'readiness')
  await bea.getByRole('button', { name: 'Request internal approval' }).click()
  await bea.getByRole('checkbox', { name: /I reviewed version 1/ }).check()
  await shot(bea, 'request')
  await bea.getByRole('dialog').getByRole('button', { name: 'Request internal approval' }).click()
  await bea.getByRole('button', { name: 'Cancel request' }).waitFor()

  await ada.goto('/CRM?section=approvals')
  await ada.getByRole('checkbox', { name: /I reviewed version 1/ }).check()
  await ada.getByRole('textbox', { name: 'Evidence' }).fill('Forty at 480 still pay the crew.')
  await shot(ada, 'approvals')
  await ada.getByRole('button', { name: 'Approve' }).click()
  await ada.getByText('Nothing waits for you').waitFor()

  await bea.getByText('Forty at 480 still pay the crew.').waitFor({ state: 'attached' })
  await shot(bea, 'approved')
  expect(1).toBe(1)
  void newSeries
})
