import { expect, test } from 'vitest'
import { visit } from '#tests/journey.ts'

test('maintenance closes the pages and opens them again, with what was typed', async () => {
  const page = await visit('/Lists', { person: 'ada' })
  await page.getByLabel('Name').fill('Half a na')
  let enabled = true
  await page.route('**/api/maintenance', route => route.fulfill({ json: { enabled, build: 'newer' } }))
  await page.evaluate(() => window.dispatchEvent(new Event('online'))) // as after a lost connection
  await page.getByRole('heading', { name: 'Ririda is under maintenance.' }).waitFor()
  expect(await page.getByLabel('Name').isVisible()).toBe(false)
  enabled = false
  await page.getByRole('button', { name: 'Refresh' }).click()
  await page.getByRole('heading', { name: 'Lists' }).waitFor()
  expect(await page.getByLabel('Name').inputValue()).toBe('Half a na')
})
