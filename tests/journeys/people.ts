import { afterAll, beforeAll, expect, test } from 'vitest'
import { type Server, startServer } from '#tests/app.ts'
import { visit } from '#tests/journey.ts'

let server: Server
beforeAll(async () => {
  server = await startServer({ KIT: '1' })
})
afterAll(() => server?.stop())

test('in Persian a person is picked out of 2,000 by a part of the name, whichever keyboard types it', async () => {
  const page = await visit('/Kit', { person: 'ada', language: 'fa' }, server)
  const picker = page.getByRole('combobox', { name: 'دنبال‌کنندگان' })
  await picker.focus()
  await page.keyboard.press('Enter')
  const search = page.getByRole('combobox', { name: 'جستجوی نام یا ایمیل…' })
  await search.waitFor()
  await expect.poll(() => search.evaluate(input => input === document.activeElement)).toBe(true)
  expect(await page.getByRole('listbox').getByRole('option').count()).toBeLessThan(60)

  await page.keyboard.press('End')
  await page.getByRole('option', { name: 'مهمان 1999' }).waitFor()
  await page.keyboard.type('كشا') // the Arabic letter, as some keyboards have it
  await expect.poll(() => page.getByRole('listbox').getByRole('option').count()).toBe(1)
  await page.keyboard.press('Enter')
  await page.getByRole('option', { name: 'آرمان کشاورز', selected: true }).waitFor()
  await page.keyboard.press('Escape')
  await search.waitFor({ state: 'detached' })
  await expect.poll(() => picker.evaluate(button => button === document.activeElement)).toBe(true)
  expect(await picker.textContent()).toContain('آرمان کشاورز')
})
