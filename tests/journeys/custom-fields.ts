import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { ask, visit } from '#tests/journey.ts'
import { taskEdit } from '#tests/taskEdit.ts'

const detail = (page: Page) => page.getByRole('dialog', { name: 'Tent' })

/** A list with these fields, and its one task. */
async function prepare(page: Page, name: string, fields: [name: string, type: string, options?: string[]][]) {
  const { id: list_id } = await ask(page, 'ada', '/entities/List', { name, space_id: 'studio' })
  for (const [order, [name, field_type, options]] of fields.entries())
    await ask(page, 'ada', '/entities/CustomField', {
      name,
      field_type,
      options,
      order,
      key: name.toLowerCase(),
      location_type: 'list',
      location_id: list_id,
    })
  const id = `tent-${list_id}`
  await ask(page, 'ada', `/tasks/${id}/edits`, taskEdit({ title: 'Tent', list_id }, 'create'))
  return { id, list_id }
}

async function openTask(page: Page, { list_id }: { list_id: string }) {
  await page.goto(`/ListView?list_id=${list_id}`)
  await page.locator('.task-row').first().getByRole('link').click()
  await detail(page).waitFor()
}

test('values of custom fields are filled in where they stand, and two people can do it at once', async () => {
  const ada = await visit('/Spaces', { person: 'ada' })
  const bea = await visit('/Spaces', { person: 'bea' })
  const task = await prepare(ada, 'Camping', [
    ['Budget', 'number'],
    ['Colour', 'dropdown', ['Red', 'Green', 'Blue']],
    ['Extras', 'labels', ['Lamp', 'Rope']],
    ['Maker', 'text'],
    ['Delivery', 'date'],
    ['Packed', 'checkbox'],
    ['Packers', 'people'],
    ['Price', 'money'],
    ['Shop', 'website'],
    ['Rating', 'rating'],
    ['Notes', 'textarea'],
    ['Papers', 'files'],
  ])
  await openTask(ada, task)
  await openTask(bea, task)
  const field = (page: Page, name: string) => detail(page).getByLabel(name, { exact: true })
  await field(ada, 'Budget').fill('1,250.5')
  await field(ada, 'Maker').click()
  await expect.poll(() => field(bea, 'Budget').inputValue()).toBe('1,250.5')
  await ada.keyboard.type('North Wind')
  await field(bea, 'Colour').click()
  await bea.getByRole('option', { name: 'Green' }).click()
  await ada.getByText('Green').waitFor()
  await ada.keyboard.press('Enter')
  await expect.poll(() => field(bea, 'Maker').inputValue()).toBe('North Wind')
  await field(ada, 'Extras').click()
  await ada.getByRole('option', { name: 'Lamp' }).click()
  await ada.getByRole('option', { name: 'Rope' }).click()
  await ada.screenshot({ path: '.cache/look/fields-menu.png' })
  await ada.keyboard.press('Escape')
  await field(ada, 'Packed').check()
  await field(ada, 'Delivery').click()
  await ada.getByRole('gridcell', { name: ' 15 ' }).click()
  await field(ada, 'Price').fill('99')
  await field(ada, 'Shop').fill('www.example.com/tents')
  await field(ada, 'Rating').getByRole('button').nth(3).click()
  await field(ada, 'Notes').fill('Two poles are missing.\nAsk for them.')
  await ada.reload()
  await detail(ada).waitFor()
  await expect.poll(() => field(ada, 'Budget').inputValue()).toBe('1,250.5')
  await expect.poll(() => field(ada, 'Notes').inputValue()).toBe('Two poles are missing.\nAsk for them.')
  await ada.getByText('Rope').waitFor()
  await ada.screenshot({ path: '.cache/look/fields.png' })
})
