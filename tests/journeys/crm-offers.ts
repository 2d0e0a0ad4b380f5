/*
 * Drives quotations through the browser against one CRM server that both tests share, so what the
 * first test stores is still there for the second. Setup goes straight to server functions through
 * `call`, while the steps under test go through the page. The first test follows prices from a
 * customer's book into the editor, the saved offer and the printed document; the second sets a
 * draft against an issued offer after a price rise. Locators are resolved anew at each use, so
 * they outlive navigation, but `count()` and `inputValue()` do not wait for an expected value,
 * hence the `waitFor` before them.
 */
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { RecordOf } from '#common/core/records.ts'
import { openCrmServer } from '#tests/crmServer.ts'
import { ask, visit } from '#tests/journey.ts'

let server: Awaited<ReturnType<typeof openCrmServer>>
beforeAll(async () => {
  server = await openCrmServer()
})
// If the start failed, `server` was never assigned and there is nothing to stop.
afterAll(() => server?.stop())

type Page = Awaited<ReturnType<typeof visit>>
/**
 * Unwraps `data` from the answer of a server function. The page only carries the request, so a
 * blank one will do.
 */
const call = async (page: Page, name: string, input: object, person = 'ada') =>
  (await ask(page, person, `/functions/${name}`, input)).data
const addProduct = (page: Page, name: string, unitPrice: string): Promise<RecordOf<'CrmProduct'>> =>
  call(page, 'saveProduct', { name, unitPrice, currency: 'EUR', unit: 'item' })

/** A deal with Linden, on which Bea works too. */
async function openDeal(page: Page, title: string) {
  const stage = { key: 'offer', name: 'Offer', category: 'OPEN', probability: 50 }
  const pipeline = await call(page, 'configurePipeline', { name: title, stages: [stage] })
  // The server makes the stage id, so the pipeline must be configured before the deal can point to
  // its stage.
  const asked = { kind: 'DEAL', title, customer_id: 'linden', stage_id: pipeline.stages[0].id, currency: 'EUR' }
  const deal: RecordOf<'CrmRecord'> = await call(page, 'saveRecord', asked)
  await call(page, 'shareRecord', { record_id: deal.id, reader_emails: [], editor_emails: ['bea@example.com'] })
  return deal
}

test('a seller gets the price of the customer, types another with a reason, and prints the sums that they saw', async () => {
  const ada = await visit('about:blank', { person: 'ada' }, server)
  const [pass, boat] = [await addProduct(ada, 'Staff pass', '320'), await addProduct(ada, 'Night boat', '75')]
  const book = await call(ada, 'createBook', { name: 'Wholesale', currency: 'EUR' })
  // Both price steps share these values; 1000 basis points of tax must show up in the editor as 10
  // %.
  const entry = { productId: pass.id, unit: 'item', discountBps: 0, taxBps: 1000 }
  // The two steps meet at 10, and the upper bound is exclusive: 2 passes cost 300 each, while
  // exactly 10 already cost 270. The second step has no upper end. Night boat is left out, so that
  // it has to fall back to its catalog price.
  await call(ada, 'publishBookVersion', {
    book_id: book.id,
    revision: book.record_revision,
    effectiveFrom: '2026-01-01',
    effectiveUntil: null,
    entries: [
      { ...entry, minQuantity: '0', maxQuantity: '10', unitPrice: '300' },
      { ...entry, minQuantity: '10', maxQuantity: null, unitPrice: '270' },
    ],
  })
  await call(ada, 'saveAssignment', { customer_id: 'linden', book_id: book.id })
  const components = [
    { productId: pass.id, quantity: '2' },
    { productId: boat.id, quantity: '4' },
  ]
  // The order of the components counts: chosen as item 2, the bundle takes up items 2 and 3, and
  // the boat is the one expected at 3.
  await call(ada, 'saveBundle', { name: 'Starter', components })
  const deal = await openDeal(ada, 'Passes')

  const bea = await visit(`/CRM?section=deals&record=${deal.id}`, { person: 'bea' }, server)
  await bea.getByRole('button', { name: 'Add quotation' }).click()
  const editor = bea.getByRole('dialog', { name: 'Add quotation' })
  const item = (at: number) => editor.getByRole('group', { name: `Item ${at}` })
  // Without `exact`, a label also matches as part of a longer one, and a short name such as
  // 'Price' could hit several fields.
  const field = (at: number, label: string) => item(at).getByLabel(label, { exact: true })
  await field(1, 'Item').fill('Staff')
  // The option is sought on the whole page, so it is found even if the list is rendered outside
  // the dialog.
  await bea.getByRole('option', { name: /Staff pass/ }).click()
  await item(1).getByText('Assigned customer price · Wholesale').waitFor()
  expect(await field(1, 'Price').inputValue()).toBe('300')
  await field(1, 'Quantity').fill('10')
  // The note on the price step appears with the new price, so waiting for it keeps the next line
  // from reading the old 300.
  await item(1).getByText('Wholesale, from 10').waitFor()
  expect(await field(1, 'Price').inputValue()).toBe('270')
  expect(await field(1, 'Tax %').inputValue()).toBe('10')

  // A typed price that differs from the book's 270 makes the item incomplete until a reason is
  // given.
  await field(1, 'Price').fill('250')
  await editor.getByText('Something is missing in item 1').waitFor()
  await item(1).getByLabel('Reason').fill('They take the old ones back')
  await editor.getByRole('button', { name: 'Add item' }).click()
  await field(2, 'Item').fill('Start')
  await bea.getByRole('option', { name: /Starter/ }).click()
  await item(3).getByText('Catalog price').waitFor()
  await editor.getByRole('button', { name: 'Add charge' }).click()
  // Charges are groups like the items, and the newest one comes last. Another group added after it
  // would shift this locator.
  const shipping = editor.getByRole('group').last()
  await shipping.getByLabel('Charge', { exact: true }).fill('Shipping')
  await shipping.getByLabel('Price', { exact: true }).fill('50')
  // The discount covers the items but not the charge: 3,400 less 5 % is 3,230, with tax 3,553, and
  // shipping adds 50 + 5, which makes 3,608.
  await editor.getByLabel('Document discount').fill('5')
  // 2,500 + 600 + 300, 5 % off, with 10 % tax, and 50 for shipping with 10 %.
  await editor.getByText('3,608.00 EUR').waitFor()
  await editor.getByRole('button', { name: 'Save quotation' }).click()
  await editor.waitFor({ state: 'detached' })

  // `exact` keeps the region 'Quotation versions' from matching as well.
  const offer = bea.getByRole('region', { name: 'Quotation', exact: true })
  await offer.getByText('3,608.00 EUR').waitFor()
  await offer.getByRole('button', { name: 'More' }).click()
  await bea.getByRole('menuitem', { name: 'Output this version' }).click()
  const paper = bea.frameLocator('iframe[title="Quotation document preview"]')
  await paper.getByText('3,608.00').waitFor()
  await paper.getByText('Night boat').waitFor()
  // The reason is internal and must not reach the customer's paper. The waits above matter, as an
  // empty frame would also count 0.
  expect(await paper.getByText('They take the old ones back').count()).toBe(0)
})

test('after a price has risen overnight, a draft says which item has changed, and what was issued stays', async () => {
  const ada = await visit('about:blank', { person: 'ada' }, server)
  const tour = await addProduct(ada, 'Harbour tour', '480')
  const line = { name: 'Harbour tour', unit: 'item', quantity: '2', unitPrice: '480', discountBps: 0, taxBps: 0 }
  const document = { currency: 'EUR', terms: '', validUntil: null, lines: [line] }
  // Ties the line to the product's own price, which is how a later change of that product can be
  // noticed.
  const pricingSelections = [{ sourceKind: 'DEFAULT_PRODUCT', productId: tour.id }]
  const offer = async (title: string): Promise<string> =>
    (await call(ada, 'saveQuoteVersion', { title, customer_id: 'linden', document, pricingSelections })).record_id
  const [issued, draft] = [await offer('Spring tours'), await offer('Autumn tours')]
  // Must come before the price rise: this offer is issued at 480, while the other stays a draft.
  await call(ada, 'issueQuotation', { record_id: issued, version: 1 })
  const { name, record_revision: revision } = tour
  await call(ada, 'saveProduct', { product_id: tour.id, revision, name, unitPrice: '500' })

  await ada.goto(`/CRM?section=quotes&record=${draft}`)
  const state = ada.getByRole('region', { name: 'Pricing, approval and issue' })
  await state.getByText('Review and save a new quotation version with current prices and rules.').waitFor()
  await state.getByText('Harbour tour').waitFor()
  await ada.getByRole('button', { name: 'New version' }).click()
  const editor = ada.getByRole('dialog')
  // The new version starts from current prices, 2 × 500 = 1,000, and names the old price of what
  // has changed.
  await editor.getByText('Since the last version, the price has changed of: Harbour tour (was 480.00)').waitFor()
  await editor.getByText('1,000.00 EUR').waitFor()
  await editor.getByRole('button', { name: 'Save version 2' }).click()
  await editor.waitFor({ state: 'detached' })
  await state.getByRole('button', { name: 'Issue current quotation' }).waitFor()

  await ada.goto(`/CRM?section=quotes&record=${issued}`)
  // The issued offer keeps 2 × 480 = 960, and its pricing region, found again on the new page,
  // lists no changed item.
  await ada.getByRole('region', { name: 'Quotation versions' }).getByText('960.00 EUR').waitFor()
  expect(await state.getByText('Harbour tour').count()).toBe(0)
})
