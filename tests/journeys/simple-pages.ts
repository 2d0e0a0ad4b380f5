import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { visit } from '#tests/journey.ts'

/** Opens the simple view, in which the people of tests are not by themselves. */
async function visitSimply(person: string, path = '/SimpleDashboard') {
  const page = await visit('about:blank', { person })
  const headers = { authorization: `Bearer ${person}`, 'x-workspace-id': 'workspace' }
  await page.request.put('/api/auth/simple-view/mode', { headers, data: { revision: 1, value: true } })
  await page.goto(path)
  await button(page, 'Customize').waitFor()
  return page
}
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const listWidgets = (page: Page) => page.getByRole('region', { name: 'Widgets' }).getByRole('heading').allTextContents()

test('people arrange their page, and another browser shows the same as soon as that is saved', async () => {
  const [here, there] = [await visitSimply('bea'), await visitSimply('bea')]
  await button(here, 'Customize').click()
  await button(here, 'Add widget').click()
  const gallery = here.getByRole('dialog', { name: 'Add widget' })
  await gallery.getByRole('searchbox').fill('docum')
  await button(here, 'Add · Documents').click()
  await gallery.getByRole('button', { name: 'Add', exact: true }).click()

  // To the front, and as wide as the page.
  const grip = button(here, 'Move · Documents')
  await grip.focus()
  for (const _ of await listWidgets(here)) await here.keyboard.press('ArrowUp')
  await button(here, 'Resize · Documents').press('ArrowRight')
  expect((await listWidgets(here))[0]).toBe('Documents')

  await here.goBack()
  await here
    .getByRole('dialog', { name: 'Leave without saving?' })
    .getByRole('button', { name: 'Stay here' })
    .click()
  expect(await listWidgets(there)).not.toContain('Documents')
  await button(here, 'Save').click()
  await there.locator('.widget-grid > :first-child[data-width="3"]', { hasText: 'Documents' }).waitFor()
})

test('of two windows that change the pages at once, the later one says so and undoes nothing', async () => {
  const [one, other] = [await visitSimply('ada'), await visitSimply('ada')]
  await button(one, 'Customize').click()
  await button(one, 'Remove · Inbox').click()
  await button(other, 'New page').click()
  await other.getByRole('textbox', { name: 'Name' }).fill('Monday')
  await other.getByRole('dialog').getByRole('button', { name: 'New page' }).click()
  await other.getByRole('heading', { name: 'Monday' }).waitFor()

  await button(one, 'Save').click()
  await one.getByText('Your pages were changed in another window').waitFor()
  expect(await button(one, 'Save').isDisabled()).toBe(true)
  await button(one, 'Cancel').click()
  await one.getByRole('tab', { name: 'Monday' }).click()
  await one.getByRole('heading', { name: 'Nothing here yet' }).waitFor()
})

test('a link makes a page with the same widgets of whoever opens it', async () => {
  const layout = JSON.stringify([
    ['widget', 'documents', 3, 1, 0, 0],
    ['widget', 'platformAdmin', 1, 1, 0, 0],
  ])
  const gil = await visitSimply('gil', `/SimpleDashboard?layout=${encodeURIComponent(layout)}`)
  const dialog = gil.getByRole('dialog', { name: 'Shared layout' })
  await dialog.getByRole('textbox', { name: 'Name' }).fill('From Ada')
  await dialog.getByRole('button', { name: 'New page' }).click()
  await gil.getByRole('heading', { name: 'From Ada' }).waitFor()
  await gil.getByRole('region', { name: 'Documents' }).waitFor()
  expect(await listWidgets(gil)).toEqual(['Documents'])
  expect(gil.url()).not.toContain('layout')
})
