/*
 * Builds a price book with prices by quantity, gets it wrong in two ways, publishes it and assigns
 * it to a customer. The draft has to survive both the mistakes and leaving the page. At the end a
 * seller who cannot open the book still gets its prices for that customer.
 */
import { afterAll, beforeAll, expect, test } from 'vitest'
import { openCrmServer } from '#tests/crmServer.ts'
import { ask, visit } from '#tests/journey.ts'

let server: Awaited<ReturnType<typeof openCrmServer>>
beforeAll(async () => {
  server = await openCrmServer()
})
afterAll(() => server?.stop())

test('somebody writes prices by quantity, is told what does not fit without losing any, and gives them to a customer', async () => {
  const ada = await visit('about:blank', { person: 'ada' }, server)
  // The product's own price of 320 differs from both book prices, so each source can be told apart
  // at the end.
  const pass = { name: 'Winter pass', unitPrice: '320', currency: 'EUR', unit: 'pass' }
  const { data: product } = await ask(ada, 'ada', '/functions/saveProduct', pass)
  await ada.goto('/CRM?section=pricing')
  await ada.getByRole('button', { name: 'New price book' }).click()
  await ada.getByLabel('Name').fill('Wholesale')
  await ada.getByRole('button', { name: /^Currency/ }).click()
  await ada.getByRole('menuitemradio', { name: /^EUR/ }).click()
  await ada.getByRole('button', { name: 'Save' }).click()

  await ada.getByRole('combobox', { name: 'Add product' }).click()
  await ada.getByPlaceholder('Search products').fill('winter')
  await ada.getByRole('option', { name: /Winter pass/ }).click()
  // Finds a field by the lower bound its row shows at that moment. A new row has an empty bound,
  // so it is cell('') until 10 is filled in and cell('10') from then on. The exact match keeps one
  // bound from matching another that begins alike.
  const cell = (from: string, label: string) =>
    ada.getByRole('group', { name: `Winter pass · From ${from}`, exact: true }).getByLabel(label, { exact: true })
  await cell('0', 'Price').fill('300')
  await ada.getByRole('button', { name: 'More: Winter pass' }).click()
  await ada.getByRole('menuitem', { name: 'Add a price for larger quantities' }).click()
  await cell('', 'From').fill('10')
  await cell('10', 'Price').fill('270')
  // Starting the second row at 10 must close the first one there by itself, leaving no gap or
  // overlap.
  expect(await cell('0', 'Below').inputValue()).toBe('10')

  const publish = ada.getByRole('button', { name: 'Publish version 1' })
  // With the first price reaching up to 12, quantities 10 and 11 would have two prices. Publishing
  // must stay blocked until that is put right.
  await cell('0', 'Below').fill('12')
  await ada.getByText('“Winter pass” has two prices from 10 on.').waitFor()
  expect(await publish.isDisabled()).toBe(true)
  await cell('0', 'Below').fill('10')
  // A discount above 100 percent is refused, but the draft is left in this state on purpose before
  // going to another page.
  await cell('10', 'Discount %').fill('101')
  await ada.getByText(/^Review the percentage fields/).waitFor()
  await ada.getByRole('navigation', { name: 'CRM' }).getByText('My Work').first().click()
  await ada.getByRole('heading', { name: 'My Work' }).waitFor()
  await ada.goBack()
  // Coming back must bring the unsaved prices along, even though the draft was not valid when it
  // was left.
  expect(await cell('10', 'Price').inputValue()).toBe('270')
  await cell('10', 'Discount %').fill('0')
  await publish.click()
  await ada.getByText(/^counts since/).waitFor()

  await ada.goto('/CRM?section=companies&customer=linden')
  await ada.getByRole('button', { name: 'Assign price book' }).click()
  const dialog = ada.getByRole('dialog', { name: 'Assign customer price book' })
  await dialog.getByRole('combobox', { name: 'Price book' }).click()
  await ada.getByRole('option', { name: /Wholesale/ }).click()
  await dialog.getByRole('checkbox').click()
  await dialog.getByRole('button', { name: 'Save reviewed assignment' }).click()
  await ada
    .getByRole('region', { name: 'Original customer price assignments' })
    .getByRole('link', { name: 'Wholesale' })
    .waitFor()

  // Bea can not open the book, and offers Linden its prices.
  const bea = await visit('/CRM?section=pricing', { person: 'bea' }, server)
  await bea.getByText('No accessible price books match.').waitFor()
  const asked = { customer_id: 'linden', currency: 'EUR', products: [{ id: product.id }] }
  const { data } = await ask(bea, 'bea', '/functions/pricingSources', asked)
  // The order matters, and so does the number: 300 from the first unit, 270 from 10 on, then the
  // product's own 320. A fourth source would fail the match.
  expect(data[0].sources).toMatchObject([{ unitPrice: '300' }, { unitPrice: '270' }, { unitPrice: '320' }])
})
