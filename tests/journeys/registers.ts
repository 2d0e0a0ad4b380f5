import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { newSeries, yearOf } from '#common/office/numbering.ts'
import { ask, visit } from '#tests/journey.ts'
import { taskEdit } from '#tests/taskEdit.ts'

const choose = async (page: Page, label: string, option: string) => {
  await page.getByLabel(label, { exact: true }).click()
  await page.getByRole('option', { name: option }).click()
}

test('tasks get official numbers from a series, also when two people register at once', async () => {
  const ada = await visit('/OfficeAutomation?tab=settings', { person: 'ada' })
  const { id: list_id } = await ask(ada, 'ada', '/entities/List', { name: 'Letters', space_id: 'studio' })
  for (const id of ['offer', 'reply'])
    await ask(ada, 'ada', `/tasks/${id}/edits`, taskEdit({ title: id, list_id }, 'create'))

  await ada.getByRole('switch', { name: 'Enabled' }).check()
  await ada.getByText('Changes saved').waitFor()
  await ada.getByRole('link', { name: 'Numbering' }).click()
  await ada.getByRole('button', { name: 'New series' }).click()
  const series = ada.getByRole('dialog', { name: 'New series' })
  await series.getByLabel('Name').fill('Sales letters')
  await series.getByLabel('Prefix').fill('SAL-OUT')
  const number = (counter: number) => `SAL-OUT-${yearOf(newSeries, new Date())}-${counter}`
  await series.getByText(number(1000)).waitFor()
  await ada.screenshot({ path: '.cache/look/series-form.png' })
  await series.getByRole('button', { name: 'Create' }).click()
  await ada.getByText('SAL-OUT-YYYY-1000').waitFor()

  await ada.goto(`/TaskPermalink?task_id=offer`)
  await ada.getByRole('dialog', { name: 'offer' }).getByRole('button', { name: 'Add field' }).click()
  const fields = ada.getByRole('dialog', { name: 'Custom fields' })
  await fields.getByLabel('Name').fill('Letter number')
  await choose(ada, 'Type', 'Official registration number')
  await choose(ada, 'Approved series', 'Sales letters · SAL-OUT')
  await ada.screenshot({ path: '.cache/look/registration-settings.png' })
  await fields.getByRole('button', { name: 'Add field' }).click()
  await fields.getByRole('listitem', { name: 'Letter number' }).waitFor()
  await ada.keyboard.press('Escape')

  const bea = await visit('/TaskPermalink?task_id=reply', { person: 'bea' })
  const register = (page: Page) => page.getByRole('button', { name: 'Register number' })
  await register(bea).waitFor()
  await ada.screenshot({ path: '.cache/look/registration-field.png' })
  await Promise.all([register(ada).click(), register(bea).click()])
  const numbers = await Promise.all(
    [ada, bea].map(page => page.getByTitle('Read-only official registration number').textContent()),
  )
  expect(new Set(numbers)).toEqual(new Set([number(1000), number(1001)]))

  await bea.goto('/OfficeAutomation?tab=registry')
  await bea.getByRole('row', { name: number(1001) }).waitFor()
  await bea.getByPlaceholder('Search the register').fill('offer')
  await bea
    .getByRole('row', { name: number(1001) })
    .or(bea.getByRole('row', { name: number(1000) }))
    .first()
    .waitFor()
  await bea.screenshot({ path: '.cache/look/register.png' })
})
