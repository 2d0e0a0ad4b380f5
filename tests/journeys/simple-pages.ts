import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { visit } from '#tests/journey.ts'
import { chooseView } from '#tests/simpleView.ts'

async function visitSimply(person: string, path = '/SimpleDashboard') {
  const page = await visit('about:blank', { person })
  await chooseView(page, person, true)
  await page.goto(path)
  await button(page, 'Customize').waitFor()
  return page
}
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const listWidgets = (page: Page) => page.getByRole('region', { name: 'Widgets' }).getByRole('heading').allTextContents()

test('people arrange their page, and another browser shows the same as soon as that is saved', async () => {
  const [here, there] = [await visitSimply('bea'), await visitSimply('bea')]
  await button(here, 'Customize').click()
  await button(here, 'Edit · Clock').click()
  const settings = here.getByRole('dialog', { name: 'Clock' })
  await settings.getByRole('combobox').first().click()
  await here.getByPlaceholder('Search timezones...').fill('tehran')
  await here.keyboard.press('Enter')
  await button(here, 'Done').click()

  // To the front, and as wide as the page.
  await button(here, 'Move · Clock').focus()
  for (const _ of await listWidgets(here)) await here.keyboard.press('ArrowUp')
  await button(here, 'Resize · Clock').press('ArrowRight')
  await here.goBack()
  const question = here.getByRole('dialog', { name: 'Leave without saving?' })
  await question.getByRole('button', { name: 'Stay here' }).click()
  expect(await there.getByText('Tehran').isVisible()).toBe(false)
  await button(here, 'Save').click()
  await there.locator('.widget-grid > :first-child[data-width="3"]', { hasText: 'Tehran' }).waitFor()
})

test('what somebody adds stands on the page that they choose for it', async () => {
  const bea = await visitSimply('bea')
  await button(bea, 'New page').click()
  await bea.getByRole('radio', { name: 'Work in figures' }).click()
  await bea.getByRole('dialog').getByRole('button', { name: 'New page' }).click()
  await bea.getByRole('region', { name: 'Overdue' }).waitFor()
  await bea.getByRole('tab', { name: 'Overview' }).click()
  await button(bea, 'Customize').click()
  await button(bea, 'Add widget').click()
  const gallery = bea.getByRole('dialog', { name: 'Add widget' })
  await gallery.getByRole('combobox', { name: 'Add to' }).click()
  await bea.getByRole('option', { name: 'Work in figures' }).click()
  await gallery.getByRole('searchbox').fill('docum')
  await button(bea, 'Add · Documents').click()
  await button(bea, 'Add').click()
  await button(bea, 'Save').click()
  await bea.getByRole('tab', { name: 'Work in figures' }).click()
  await bea.getByRole('region', { name: 'Documents' }).waitFor()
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
