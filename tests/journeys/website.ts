import { join } from 'node:path'
import type { Page } from 'playwright-core'
import { expect, onTestFinished, test } from 'vitest'
import { updateAccount } from '#server/core/accounts/accounts.ts'
import { openDatabase } from '#server/core/database.ts'
import { startServer } from '#tests/app.ts'
import { copyDatabase } from '#tests/copyDatabase.ts'
import { makeFolder, visit } from '#tests/journey.ts'
import { renewSessions } from '#tests/people.ts'

/** Una runs the platform here, and Gil is an operator. */
async function startPlatform() {
  const DATA_DIR = makeFolder()
  await copyDatabase(join(DATA_DIR, 'database'))
  const database = await openDatabase(join(DATA_DIR, 'database'))
  await renewSessions(database)
  await updateAccount(database, 'una', { email_verified: true })
  await updateAccount(database, 'gil', { role: 'STAFF', operator_role: 'operator' })
  await database.close()
  const server = await startServer({ DATA_DIR, PLATFORM_ADMINS: 'una@example.com' })
  onTestFinished(() => server.stop())
  return server
}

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
