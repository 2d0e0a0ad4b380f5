import { expect, test } from 'vitest'
import { ask, visit } from '#tests/journey.ts'
import { newTaskField } from '#tests/taskList.ts'

test('maintenance closes the pages and opens them again, with what was typed', async () => {
  const page = await visit('about:blank', { person: 'ada' })
  await page.clock.install()
  const { id } = await ask(page, 'ada', '/entities/List', { name: 'Plans', space_id: 'studio' })
  await page.goto(`/ListView?list_id=${id}`)
  const field = await newTaskField(page)
  await field.fill('Half a na')
  const preloaded = page.waitForResponse(/assets.StandalonePage/)
  await page.clock.fastForward(60_000)
  await preloaded
  await page.waitForLoadState('networkidle')
  await page.route(/\/assets\//, route => route.abort()) // the update has replaced the files of this build
  let enabled = true
  await page.route('**/api/maintenance', route => route.fulfill({ json: { enabled, build: 'newer' } }))
  await page.evaluate(() => window.dispatchEvent(new Event('online'))) // as after a lost connection
  await page.getByRole('heading', { name: 'Ririda is under maintenance.' }).waitFor()
  expect(await field.isVisible()).toBe(false)
  enabled = false
  await page.getByRole('button', { name: 'Refresh' }).click()
  await field.waitFor()
  expect(await field.inputValue()).toBe('Half a na')
})
