import { join } from 'node:path'
import { afterAll, beforeAll, expect, onTestFinished, test } from 'vitest'
import { updateAccount } from '#server/core/accounts/accounts.ts'
import { openDatabase } from '#server/core/database/database.ts'
import { openServer } from '#tests/app.ts'
import { copyDatabase } from '#tests/copyDatabase.ts'
import { findFaults, openLooking } from '#tests/everyPage.ts'
import { ask, makeFolder, visit } from '#tests/journey.ts'
import { renewSessions } from '#tests/people.ts'

let server: Awaited<ReturnType<typeof openServer>>
beforeAll(async () => {
  server = await openServer({ PREVIEW_ACCOUNTS: '*' })
})
afterAll(() => server?.stop())

const sections = Object.keys(import.meta.glob('../../client/crm/**/*.crm.ts')).map(
  file => /([\w-]+)\.crm/.exec(file)![1]!,
)

test('what somebody chooses is hidden while nobody can say whether they may see it, and not lost', async () => {
  const ada = await visit('/CRM?section=locale', { person: 'ada' }, server)
  const digits = ada.getByRole('combobox', { name: 'Digits' })
  await digits.click()
  await ada.getByRole('option', { name: 'Persian digits' }).click()
  await ada.getByText('۲۱ Mar ۲۰۲۶', { exact: true }).waitFor()
  await ada.context().setOffline(true)
  await ada.getByRole('heading', { name: 'Connection unavailable. Private data is hidden.' }).waitFor()
  expect(await digits.count()).toBe(0)
  await ada.context().setOffline(false)
  await digits.getByText('Persian digits').waitFor()
  await ada.getByRole('button', { name: 'Save display preferences' }).click()
  await expect.poll(async () => (await ask(ada, 'ada', '/functions/getCrmAccess', {})).data.conventions).toBeTruthy()
  await ada.reload()
  await digits.getByText('Persian digits').waitFor()
})

test('people choose which sections stand first, and lose the page with the right to use it', async () => {
  const bea = await visit('/CRM?section=locale', { person: 'bea' }, server)
  const closed = bea.getByText('Ask your workspace owner for CRM access.')
  await closed.waitFor()
  const allow = async (isAllowed: boolean) => {
    const headers = { authorization: 'Bearer ada', 'x-workspace-id': 'workspace' }
    const { updated_date: base } = await (
      await bea.request.get('/api/entities/Role/workspace-user', { headers })
    ).json()
    const roles = [{ role_id: 'workspace-user', base, permissions: { 'crm.access': isAllowed } }]
    expect(await ask(bea, 'ada', '/functions/saveRolePermissions', { roles })).toHaveProperty('data')
  }
  await allow(true)
  await bea.getByRole('button', { name: 'Daily view and favorites' }).click()
  await bea.getByRole('dialog').getByRole('checkbox', { name: 'Language and display' }).check()
  await bea.getByRole('dialog').getByRole('button', { name: 'Save' }).click()
  const favorites = bea.getByRole('navigation', { name: 'CRM' }).getByRole('region', { name: 'Favorites' })
  await favorites.getByRole('link', { name: 'Language and display' }).waitFor()

  // The search leads to all that are open to her.
  await bea.keyboard.press('Control+k')
  const search = bea.getByRole('dialog').getByRole('combobox')
  await search.fill('setup')
  await bea.getByRole('option', { name: 'CRM setup' }).waitFor()
  await search.fill('lead scoring')
  await expect.poll(() => bea.getByRole('option').count()).toBe(0)
  await search.fill('price books')
  await bea.getByRole('option', { name: 'Price books' }).click()
  await bea.getByRole('heading', { name: 'Price books', exact: true }).waitFor()
  await allow(false)
  await closed.waitFor()
  expect(await ask(bea, 'bea', '/functions/getCrmAccess', {})).toBe(403)
})

test('an operator finds the CRM of their own workspace in the console, and stays there', async () => {
  const folder = makeFolder()
  await copyDatabase(join(folder, 'database'))
  const database = await openDatabase(join(folder, 'database'))
  await renewSessions(database)
  await updateAccount(database, 'ada', { role: 'STAFF', operator_role: 'sales' })
  await database.close()
  const platform = await openServer({ DATA_DIR: folder, PREVIEW_ACCOUNTS: '*', OPERATOR_ROLES: 'sales' })
  onTestFinished(() => platform.stop())
  const ada = await visit('/PlatformAdmin?section=locale', { person: 'ada' }, platform)
  await ada.getByRole('heading', { name: 'Language and display' }).waitFor()
  expect(new URL(ada.url()).search).toContain('management=sales')
})

test.concurrent.for(sections)('the section %s does not move while it loads, and shuts nobody out', async section => {
  const look = async (width: number) => {
    const page = await openLooking({ person: 'ada', width }, server)
    const faults = await findFaults(page, `/CRM?section=${section}`)
    await page.close()
    return faults.map(fault => `${width} ${fault}`)
  }
  expect((await Promise.all([1440, 390].map(look))).flat()).toEqual([])
})
