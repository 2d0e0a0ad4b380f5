/*
 * Drives the CRM in real browser pages to prove that customer profiles can be combined and
 * separated again, and that a lost answer or a stale review does no harm. The setup saves the
 * customers with one lead each and keeps their IDs by name; the tests share that server but use
 * different people. A test opens a profile, fills the dialog with review and sends it with apply.
 * Keeping these two steps apart lets two pages hold a finished review of the same customer at
 * once.
 */
import type { Page } from 'playwright-core'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { openCrmServer } from '#tests/crmServer.ts'
import { visit } from '#tests/journey.ts'

let server: Awaited<ReturnType<typeof openCrmServer>>
/**
 * Keyed by name, so the names in the setup have to differ: a repeated one would overwrite the
 * earlier ID.
 */
const ids: Record<string, string> = {}

beforeAll(async () => {
  server = await openCrmServer()
  for (const [name, value] of [
    ['Sara Ahmadi', '+49 40 5550 172'],
    ['S. Ahmadi', '+90 212 555 0111'],
    ['Mina Kaya', '+98 912 123 4567'],
    ['M. Kaya', '+98 912 123 4568'],
    ['Mina K.', '+98 912 123 4569'],
  ] as const) {
    const { id } = await server.call('saveCustomer', {
      kind: 'PERSON',
      name,
      contact_points: [{ kind: 'PHONE', value }],
    })
    ids[name] = id
    // The lead's title carries the name, so a test can tell from a visible link whose work a
    // profile currently shows.
    await server.call('saveRecord', { kind: 'LEAD', title: `Question of ${name}`, customer_id: id })
  }
})
afterAll(() => server.stop())

/**
 * Reads ids when called, so it works inside a test but not at the top level, where the setup has
 * not run yet.
 */
const pageOf = (name: string) => `/CRM?section=contacts&customer=${ids[name]}`
const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).first().click()

/**
 * Leaves the dialog open and unsent. Waiting for two profiles makes sure the duplicate is part of
 * the preview before the reason is written.
 */
async function review(page: Page, duplicate: string) {
  await press(page, 'Combine duplicate customer')
  await page.getByRole('dialog').getByLabel('Find a duplicate customer').click()
  await page.getByRole('option', { name: duplicate }).click()
  await page.getByText('Profiles: 2').waitFor()
  await page.getByRole('dialog').getByLabel('Identity review reason and evidence').fill('She has two phones')
}
const apply = (page: Page) => press(page, 'Apply reviewed combination')

test('two entries of one person become one customer, whom others find by both numbers, and are separated again', async () => {
  const ada = await visit(pageOf('Sara Ahmadi'), { person: 'ada' }, server)
  await review(ada, 'S. Ahmadi')
  await apply(ada)
  await ada.getByRole('dialog').waitFor({ state: 'detached' })
  await ada.getByRole('link', { name: 'Question of S. Ahmadi' }).first().waitFor()
  await ada.getByText('+90 212 555 0111').first().waitFor()

  const bea = await visit('/CRM?section=phonebook', { person: 'bea' }, server)
  const search = bea.getByLabel('Search customers')
  // Both are digits from the middle of a formatted number: +90 212 555 0111 contains 90212555 and
  // +49 40 5550 172 contains 4940555. The first belonged to the duplicate, yet has to lead to
  // Sara.
  for (const number of ['90212555', '4940555']) {
    await search.fill(number)
    await bea.getByRole('link', { name: 'Sara Ahmadi' }).waitFor()
    // count() does not wait, which is why the line before it does.
    expect(await bea.getByRole('link', { name: 'S. Ahmadi' }).count()).toBe(0)
  }

  await ada.getByText('Combination and separation history').click()
  const combined = ada.getByRole('listitem').filter({ hasText: 'Combined' })
  await combined.getByText('S. Ahmadi', { exact: true }).waitFor()
  await press(ada, 'Review separation')
  await ada.getByRole('dialog').getByLabel('Identity review reason and evidence').fill('They are sisters')
  await press(ada, 'Apply reviewed separation')
  await ada.getByRole('dialog').waitFor({ state: 'detached' })
  await ada.getByRole('link', { name: 'Question of S. Ahmadi' }).first().waitFor({ state: 'detached' })
  // Bea's page was never reloaded, and her box still holds the other number, so this starts a new
  // search.
  await search.fill('90212555')
  await bea.getByRole('link', { name: 'S. Ahmadi' }).waitFor()
})

test('when the answer is lost, they are combined once, and whoever was slower reads what has changed', async () => {
  const ada = await visit(pageOf('Mina Kaya'), { person: 'ada' }, server)
  const other = await visit(pageOf('Mina Kaya'), { person: 'ada' }, server)
  // Both reviews are finished before either is sent, so both rest on the same state of Mina Kaya.
  await review(other, 'Mina K.')
  await review(ada, 'M. Kaya')
  await ada.route('**/functions/identityChange', async route => {
    // The request reaches the server and takes effect there; only then is the page told that the
    // connection failed.
    await route.fetch()
    await route.abort()
  })
  // A lost connection that comes back would show at once what has changed.
  let isSlower = true
  // Until this page sends its own change, its identity requests fail, so it cannot learn early of
  // the other combination. The change itself flips the flag and passes, as does what follows.
  await other.route('**/functions/identity*', route => {
    if (route.request().url().endsWith('Change')) isSlower = false
    return isSlower ? route.abort() : route.continue()
  })
  await apply(ada)
  await ada.getByRole('button', { name: /Check/ }).first().waitFor()
  await apply(other)
  await other.getByText('These customers have changed since you reviewed them. Please review them again.').waitFor()
  // The renewed review counts Mina Kaya, M. Kaya and Mina K., as M. Kaya has been added meanwhile.
  await other.getByText('Profiles: 3').waitFor()

  // Without this, another identityChange request from the page would lose its answer too.
  await ada.unroute('**/functions/identityChange')
  await ada.reload()
  await ada.getByRole('button', { name: /Check/ }).first().click()
  await ada.getByRole('link', { name: 'Question of M. Kaya' }).first().waitFor()
  await ada.getByText('Combination and separation history').click()
  // One separation on offer means one combination was recorded, in spite of the lost answer and
  // the check after it.
  expect(await ada.getByRole('button', { name: 'Review separation' }).count()).toBe(1)
})
