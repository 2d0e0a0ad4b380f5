import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { ask, visit } from '#tests/journey.ts'
import { taskEdit } from '#tests/taskEdit.ts'

async function addTasks(page: Page, count: number) {
  const { id: list_id } = await ask(page, 'ada', '/entities/List', { name: 'Pier', space_id: 'studio' })
  const ids = Array.from({ length: count }, (_, at) => `lamp-${at}-${list_id}`)
  for (const id of ids)
    await ask(page, 'ada', `/tasks/${id}/edits`, taskEdit({ title: id, list_id, priority: 'urgent' }, 'create'))
  return ids
}

test('somebody chooses the numbers of their dashboard, which follow the work and lead to it', async () => {
  const page = await visit('about:blank', { person: 'ada' })
  const [first] = await addTasks(page, 4)
  await page.goto('/Dashboards')
  await page.getByRole('button', { name: 'Edit dashboard' }).click()
  await page.getByRole('button', { name: 'Clear', exact: true }).click()
  await page.getByRole('group', { name: 'Priority: choose a size' }).getByRole('button', { name: '4 x 4' }).click()
  await page.getByRole('button', { name: 'Add Priority' }).click()
  await page.getByRole('button', { name: 'Done' }).click()

  const urgent = page.getByRole('region', { name: 'Priority' }).getByRole('link', { name: 'Urgent' })
  await page.reload()
  const before = Number((await urgent.innerText()).replace(/\D/g, ''))
  expect(before).toBeGreaterThanOrEqual(4)
  await ask(page, 'bea', `/tasks/${first}/edits`, taskEdit({ status: 'done' }))
  await urgent.getByText(String(before - 1), { exact: true }).waitFor()

  await urgent.click()
  await page.waitForURL(/\/Reports/)
  const open = page.getByRole('button', { name: /^\d+ Open$/ })
  expect(Number.parseInt(await open.innerText())).toBe(before - 1)
})

test('somebody builds a chart, and finds it again', async () => {
  const page = await visit('about:blank', { person: 'ada' })
  await addTasks(page, 1)
  await page.goto('/Dashboards')
  await page.getByRole('button', { name: 'View: Widgets' }).click()
  await page.getByRole('button', { name: 'Create chart' }).click()
  const dialog = page.getByRole('dialog', { name: 'Create chart' })
  await dialog.getByText('Ring').click()
  await dialog.getByLabel('Chart name').fill('Where we stand')
  await dialog.getByRole('button', { name: 'Add to dashboard' }).click()
  const chart = page.getByRole('region', { name: 'Where we stand' })
  await chart.waitFor()

  await page.reload()
  await chart.getByRole('button', { name: /Total/ }).click()
  await page.waitForURL(/\/Reports/)
  await page.goBack()
  await chart.hover()
  await chart.getByRole('button', { name: 'Remove Where we stand' }).click()
  await chart.waitFor({ state: 'detached' })
})
