import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { visit } from '#tests/journey.ts'
import { startPlatform } from '#tests/platform.ts'

test('two operators change a page of the website: the second is told, and nothing is lost', async () => {
  const server = await startPlatform()
  const open = async (person: string) => {
    const page = await visit('/PlatformAdmin?management=service', { person }, server)
    await page.getByText('About us', { exact: true }).click()
    return page
  }
  const [una, gil] = await Promise.all([open('una'), open('gil')])
  const field = (page: Page, name: string) => page.getByRole('textbox', { name })
  await field(una, 'Title').fill('Who we are')
  await field(gil, 'Title').fill('Our people')
  await field(gil, 'Text of the page').fill('We make Ririda.')
  await una.getByRole('button', { name: 'Save website' }).click()
  await una.getByText('Website saved.').waitFor()

  await gil.getByRole('button', { name: 'Save website' }).click()
  await gil.getByText('una@example.com has saved the website in the meantime.').waitFor()
  await gil.reload() // the draft is kept with all that there is to choose
  await gil.getByText('Theirs: Who we are').waitFor()
  await gil.getByRole('button', { name: 'Take theirs' }).click()
  await gil.getByRole('button', { name: 'Save website' }).click()
  await gil.getByText('Website saved.').waitFor()

  const { content } = await (await gil.request.get('/api/marketing/site')).json()
  expect(content.pages.about).toMatchObject({ title: { en: 'Who we are' }, body: { en: 'We make Ririda.' } })
})
