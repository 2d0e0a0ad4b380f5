/*
 * Takes quotations through the browser from the first offer to later versions and the printed
 * document, checking the totals on the way. The first test works in the editor as a seller does.
 * The second prepares its quotation by requests and then lets two pages compete for the same
 * version number. Both run on one server and use the customer linden, and each makes its own deal
 * or quotation, so neither needs the other's data.
 */
import { afterAll, beforeAll, expect, test } from 'vitest'
import { openCrmServer } from '#tests/crmServer.ts'
import { findHidden } from '#tests/findHidden.ts'
import { ask, visit } from '#tests/journey.ts'

let server: Awaited<ReturnType<typeof openCrmServer>>
beforeAll(async () => {
  server = await openCrmServer()
})
// If the server failed to open, the variable is still undefined here, and the question mark keeps
// a second error from joining the first.
afterAll(() => server?.stop())

type Page = Awaited<ReturnType<typeof visit>>
const call = async (page: Page, name: string, input: object) =>
  (await ask(page, 'ada', `/functions/${name}`, input)).data

test('a seller offers three things for a deal, changes a price, and prints what was offered first in Persian', async () => {
  const ada = await visit('about:blank', { person: 'ada' }, server)
  const stage = { key: 'offer', name: 'Offer', category: 'OPEN', probability: 50 }
  const pipeline = await call(ada, 'configurePipeline', { name: 'Sales', stages: [stage] })
  const deal = await call(ada, 'saveRecord', {
    kind: 'DEAL',
    title: 'Spring order',
    customer_id: 'linden',
    stage_id: pipeline.stages[0].id,
    currency: 'EUR',
  })
  await ada.goto(`/CRM?section=deals&record=${deal.id}`)
  await ada.getByRole('button', { name: 'Add quotation' }).click()
  const editor = ada.getByRole('dialog', { name: 'Add quotation' })
  // The screen numbers items from 1 while the loop below counts from 0, hence at + 1 there.
  const item = (at: number) => editor.getByRole('group', { name: `Item ${at}` })
  const goods = [
    ['Staff pass', '120', '300', '12.5'],
    ['Night boat', '40', '75', '0'],
    ['Gate reader', '2', '1,500', '0'],
  ] as const
  for (const [at, [name, quantity, price, discount]] of goods.entries()) {
    const fill = (label: string, text: string) =>
      item(at + 1)
        .getByLabel(label, { exact: true })
        .fill(text)
    await fill('Item', name)
    await fill('Quantity', quantity)
    await fill('Price', price)
    await fill('Discount %', discount)
    if (!at) await fill('Tax %', '9') // the next ones take it over
    // Enter in the price opens the next item, so it is pressed for the first two only. It comes
    // after the tax is filled in, because the next item takes that over.
    if (at < 2)
      await item(at + 1)
        .getByLabel('Price', { exact: true })
        .press('Enter')
  }
  // 120 × 300 less 12.5 % is 31,500, while 40 × 75 and 2 × 1,500 add 3,000 each. That makes
  // 37,500, and with 9 % tax 40,875.
  await editor.getByText('40,875.00 EUR').waitFor()
  // On an upright tablet, and in half a window, all of it is there too.
  for (const width of [960, 820]) {
    await ada.setViewportSize({ width, height: 1180 })
    expect(await findHidden(editor)).toEqual([])
  }
  await editor.getByRole('button', { name: 'Save quotation' }).click()
  await editor.waitFor({ state: 'detached' })
  await ada.setViewportSize({ width: 1440, height: 900 })

  // Without exact this name would also match the region called Quotation versions.
  const offer = ada.getByRole('region', { name: 'Quotation', exact: true })
  await offer.getByText('40,875.00 EUR').waitFor()
  await offer.getByRole('button', { name: 'More' }).click()
  await ada.getByRole('menuitem', { name: 'Open the quotation' }).click()
  await ada.getByRole('button', { name: 'New version' }).click()
  const next = ada.getByRole('dialog', { name: 'New quotation version' })
  await next.getByRole('group', { name: 'Item 2' }).getByLabel('Price').fill('100')
  await next.getByRole('button', { name: 'Save version 2' }).click()
  await next.waitFor({ state: 'detached' })

  const versions = ada.getByRole('region', { name: 'Quotation versions' })
  // Night boat at 100 instead of 75 adds 40 × 25 = 1,000, so 38,500 plus 9 % tax gives 41,965.
  await versions.getByText('41,965.00 EUR').waitFor()
  await versions.getByRole('button', { name: 'Version: Version 2 · Current' }).click()
  await ada.getByRole('menuitemradio', { name: 'Version 1', exact: true }).click()
  await versions.getByText('Historical version; these are not the current quotation terms').waitFor()
  await versions.getByText('40,875.00 EUR').waitFor()
  await versions.getByRole('button', { name: 'Output this version' }).click()
  await ada.getByRole('combobox', { name: 'Document language' }).click()
  await ada.getByRole('option', { name: 'فارسی' }).click()
  const paper = ada.frameLocator('iframe[title="Quotation document preview"]')
  // This is the same 40,875.00 in Persian digits and separators, followed by the Persian word for
  // euro. The preview lies in an iframe, which page locators do not look into by themselves.
  await paper.getByText('۴۰٬۸۷۵٫۰۰ یورو').waitFor()
  // The address says what is open, so that the way back leads out of it.
  await ada.reload()
  await paper.getByText('Staff pass').waitFor()
  await ada.goBack()
  await versions.waitFor()
  expect(await ada.getByRole('dialog').count()).toBe(0)
})

test('of two who save the next version at once, one does, and the other is told and keeps every item', async () => {
  const ada = await visit('about:blank', { person: 'ada' }, server)
  // With one piece and neither discount nor tax the total equals the price, so 20.00 or 21.00
  // tells whose version is shown.
  const line = { name: 'Staff pass', unit: 'item', quantity: '1', unitPrice: '10', discountBps: 0, taxBps: 0 }
  const document = { currency: 'EUR', terms: '', validUntil: null, lines: [line] }
  const { record_id } = await call(ada, 'saveQuoteVersion', { title: 'Boats', customer_id: 'linden', document })
  await call(ada, 'shareRecord', { record_id, reader_emails: [], editor_emails: ['bea@example.com'] })
  const bea = await visit('about:blank', { person: 'bea' }, server)
  const editors = await Promise.all(
    [ada, bea].map(async (page, at) => {
      await page.goto(`/CRM?section=quotes&record=${record_id}`)
      await page.getByRole('button', { name: 'New version' }).click()
      const editor = page.getByRole('dialog')
      await editor.getByLabel('Price').fill(String(20 + at))
      await editor.getByText(`${20 + at}.00 EUR`).waitFor()
      return editor
    }),
  )
  // Both editors were opened on version 1 and filled in before either saves, so both try to write
  // version 2.
  await Promise.all(editors.map(editor => editor.getByRole('button', { name: 'Save version 2' }).click()))
  const countOpen = async () => (await editors[0]!.count()) + (await editors[1]!.count())
  // A saved editor closes and a refused one stays. If both saves were accepted, the count would
  // settle at 0 and the poll would fail.
  await expect.poll(countOpen).toBe(1)
  const at = (await editors[0]!.count()) ? 0 : 1
  const late = editors[at]!
  await late.getByText('Version 2 was saved meanwhile.').waitFor()
  expect(await late.getByLabel('Price').inputValue()).toBe(String(20 + at))
  await late.getByRole('button', { name: 'Save version 3' }).click()
  await late.waitFor({ state: 'detached' })
  // at is the index of the late one, so 1 - at is the other. That page is not reloaded, yet it
  // must come to show the late one's amount, which is now the newest version.
  const winner = [ada, bea][1 - at]!
  const versions = winner.getByRole('region', { name: 'Quotation versions' })
  await versions
    .getByRole('definition')
    .last()
    .getByText(`${20 + at}.00 EUR`)
    .waitFor()
})
