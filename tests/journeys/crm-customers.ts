import { afterAll, beforeAll, expect, test } from 'vitest'
import { openServer } from '#tests/app.ts'
import { visit } from '#tests/journey.ts'

let server: Awaited<ReturnType<typeof openServer>>
beforeAll(async () => {
  server = await openServer({ PREVIEW_ACCOUNTS: '*' })
})
afterAll(() => server?.stop())

test('somebody adds two people who share a number, says why, and finds all that is open for one', async () => {
  const page = await visit('/CRM?section=contacts', { person: 'ada' }, server)
  const press = (name: string) => page.getByRole('button', { name, exact: true }).first().click()
  const field = (name: string) => page.getByRole('dialog').getByRole('textbox', { name, exact: true })
  const list = page.getByRole('main')

  await press('Add contact')
  await field('Name').fill('Sara')
  await press('Add phone number')
  await field('Phone').fill('+49 40 5550 172')
  await field('Label').fill('Purchasing')
  await press('Save')
  await page.getByRole('heading', { name: 'Sara' }).waitFor()
  await page.getByText('+49 40 5550 172').first().waitFor() // it stands at the consent too

  await page.goto(`${server.address}/CRM?section=contacts`)
  await press('Add contact')
  await field('Name').fill('Sara K.')
  await press('Add phone number')
  await field('Phone').fill('0049 (40) 5550172')
  await press('Save')
  await page.getByRole('dialog').getByRole('link', { name: 'Sara' }).waitFor()
  expect(await page.getByRole('button', { name: 'Save', exact: true }).isDisabled()).toBe(true)
  await field('Why are both right?').fill('They share a desk')
  await press('Save')
  await page.getByRole('heading', { name: 'Sara K.' }).waitFor()
  await page.getByText('They share a desk').waitFor()

  await page.goto(`${server.address}/CRM?section=contacts`)
  await page.reload()
  await list.getByRole('link', { name: 'Sara K.' }).waitFor()
  await list.getByRole('link', { name: 'Sara', exact: true }).click()
  await press('Edit')
  await field('Name').fill('Sara Lund')
  await press('Save')
  await page.getByRole('heading', { name: 'Sara Lund' }).waitFor()
  await press('More')
  await page.getByRole('menuitem', { name: 'Archive profile' }).click()
  await page.getByText('Archived', { exact: true }).first().waitFor()
  await page.goto(`${server.address}/CRM?section=contacts`)
  await list.getByRole('link', { name: 'Sara K.' }).waitFor()
  expect(await list.getByRole('link', { name: 'Sara Lund' }).count()).toBe(0)
})
