/*
 * Tries what reaches the CRM from outside the office: orders that a shop reports, rewards for
 * points, and notes of a visit. The tests share one server and its customer Linden. Each prepares
 * what it needs through the page, `ask` or `server.call`, and then looks at the same section of
 * the CRM. Two of them also repeat or race a request, and check that its effect is there once.
 */
import { afterAll, beforeAll, expect, test } from 'vitest'
import { openCrmServer } from '#tests/crmServer.ts'
import { ask, visit } from '#tests/journey.ts'
import { shopSecret, tellOfOrder } from '#tests/shop.ts'

let server: Awaited<ReturnType<typeof openCrmServer>>
beforeAll(async () => {
  server = await openCrmServer()
})
afterAll(() => server?.stop())

test('a shop tells of an order twice and of an older state after that, and there is one order', async () => {
  const ada = await visit('/CRM?section=market', { person: 'ada' }, server)
  await ada.getByRole('button', { name: 'Connect a shop' }).click()
  const editor = ada.getByRole('dialog')
  await editor.getByLabel('Connection label').fill('Harbour shop')
  await editor.getByLabel('Original HTTPS store origin').fill('https://shop.example.com')
  // The same secret has to be known on both sides: `tellOfOrder` signs with it, and the server
  // checks the signature.
  await editor.getByLabel('Private webhook secret, at least 32 characters').fill(shopSecret)
  await editor.getByRole('checkbox', { name: 'Accept authenticated order observations' }).check()
  await editor.getByRole('checkbox', { name: /^I reviewed/ }).check()
  await editor.getByRole('button', { name: 'Save' }).click()
  // The address exists only after the connection was saved, so it is read from the page and not
  // made up here.
  const webhook = await ada.getByLabel('Native signed webhook endpoint').inputValue()

  const order = { id: 4711, status: 'completed', date_modified_gmt: '2026-12-02T10:00:00' }
  // Both reports leave at the same time, so neither can count on finding the order of the other.
  // Each is answered with 200, as a repetition is no error.
  expect(await Promise.all([tellOfOrder(webhook, order), tellOfOrder(webhook, order)])).toEqual([200, 200])
  expect(await tellOfOrder(webhook, { id: 4711 })).toBe(200)
  // Signed with another secret, the report is refused, and order 666 must not appear in the list
  // that is counted below.
  expect(await tellOfOrder(webhook, { id: 666 }, 'a secret that nobody has given to them')).toBe(403)
  const orders = ada.getByRole('region', { name: 'Orders' })
  await orders.getByText('completed').waitFor()
  // `count` does not wait, so it comes after the text of the order. One entry means that the three
  // reports of 4711 came together and 666 stayed out.
  expect(await orders.getByRole('listitem').count()).toBe(1)

  await orders.getByRole('button', { name: 'Customer association needs review' }).click()
  const buyer = ada.getByRole('dialog')
  await buyer.getByRole('combobox', { name: 'Existing native customer' }).click()
  await ada.getByRole('option', { name: 'Linden' }).click()
  await buyer.getByRole('checkbox', { name: /^I reviewed/ }).check()
  await buyer.getByRole('button', { name: 'Save' }).click()
  await orders.getByText('Linden').waitFor()
})

test('two colleagues spend the last points of a customer at once, and one reward is reserved', async () => {
  // The only stage counts as won, so a deal that is saved in it brings points at once.
  const stage = { key: 'won', name: 'Won', category: 'WON', probability: 100 }
  const { stages } = await server.call('configurePipeline', { name: 'Sales', stages: [stage] })
  await server.call('saveRecord', {
    kind: 'DEAL',
    title: 'Spring order',
    customer_id: 'linden',
    stage_id: stages[0].id,
  })
  // One won deal at 100 points gives Linden 100, exactly the price of one reward. The deal was
  // saved before these rules, and is counted all the same.
  const rules = { label: 'Harbour friends', enabled: true, pointsPerWonDeal: 100, referralPoints: 20, cap: 1000 }
  await server.call('saveLoyaltyPolicy', rules)
  // Brings a page to the point where one click is left. Each page has then read 100 points, though
  // they suffice for one of them.
  const open = async () => {
    const page = await visit('/CRM?section=market&marketTab=programs', { person: 'ada' }, server)
    await page.getByRole('combobox', { name: 'Customer reward explanation' }).click()
    await page.getByRole('option', { name: 'Linden' }).click()
    await page.getByText('Eligible points: 100').waitFor()
    await page.getByRole('button', { name: 'Redeem reward points' }).click()
    await page.getByLabel('Reward to fulfill').fill('A day at sea')
    await page.getByLabel('Points', { exact: true }).fill('100')
    await page.getByRole('checkbox', { name: /^I reviewed/ }).check()
    return page
  }
  // Both pages are ready before either reserves; otherwise the second would see 0 points and
  // nothing would collide.
  const pages = [await open(), await open()]
  await Promise.all(pages.map(page => page.getByRole('button', { name: 'Reserve reward' }).click()))
  // `isVisible` answers at once, so the poll below asks both pages again until one of them shows
  // the refusal.
  const isRefused = (page: (typeof pages)[number]) => page.getByText('There are only 0 points left.').isVisible()
  await expect.poll(async () => (await Promise.all(pages.map(isRefused))).filter(Boolean).length).toBe(1)
  // Of 100 points, 100 are reserved and 0 are left, on the refused page too. Two reservations
  // would have made it 200.
  for (const page of pages) await page.getByText('Available points: 0 · Reserved or fulfilled: 100').waitFor()
})

test('somebody notes a visit on the way, and makes a task of it at the desk', async () => {
  await server.call('saveRecord', { kind: 'LEAD', title: 'Nets for the harbour', customer_id: 'linden' })
  // A narrow window, as on a telephone, where the note is written on the way.
  const ada = await visit('/CRM?section=market&marketTab=visits', { person: 'ada', width: 390 }, server)
  await ask(ada, 'ada', '/entities/List', { name: 'Visits', space_id: 'studio' })
  await ada.getByLabel('Your visit title').fill('Mooring checked')
  await ada.getByLabel('Your notes').fill('Two ropes are worn.')
  await ada.getByRole('button', { name: 'Add journal entry' }).click()
  // The note becomes a task only after it was set beside a current record and a list of the
  // server.
  await ada.getByRole('button', { name: 'Review current sources online: Mooring checked' }).click()
  const review = ada.getByRole('dialog')
  await review.getByRole('combobox', { name: 'Current CRM record' }).click()
  await ada.getByRole('option', { name: 'Nets for the harbour' }).first().click()
  await review.getByText('Select a List').click()
  await ada.getByRole('option', { name: 'Visits' }).click()
  await review.getByRole('checkbox', { name: /^I reviewed/ }).check()
  await review.getByRole('button', { name: 'Create and connect task' }).click()
  await ada.getByRole('region', { name: 'Native field work' }).getByRole('link', { name: 'Mooring checked' }).waitFor()
  // Once the task is connected, the entry on the device is gone, so the visit is not kept in two
  // places.
  expect(await ada.getByRole('button', { name: /Remove local entry/ }).count()).toBe(0)
})
