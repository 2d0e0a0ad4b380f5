import { readdirSync, readFileSync, statSync } from 'node:fs'
import { join } from 'node:path'
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { startServer } from '#tests/app.ts'
import { makeFolder, readMailTo, visit } from '#tests/journey.ts'

const password = 'quiet harbour lamp seven'

async function setUp(page: Page, master = password) {
  await page.getByLabel('Master password', { exact: true }).fill(master)
  await page.getByLabel('Repeat the master password').fill(master)
  await page.getByRole('button', { name: 'Create vault' }).click()
}

/** Confirms the recovery key that the page shows, and answers it. */
async function keepRecoveryKey(page: Page) {
  const dialog = page.getByRole('dialog', { name: 'Save your Vault recovery key' })
  const code = (await dialog.locator('code').getAttribute('aria-label')) ?? ''
  const next = dialog.getByRole('button', { name: 'Continue to Vault' })
  await dialog.getByLabel('I saved this key somewhere safe').check()
  expect(await next.isDisabled()).toBe(true)
  await dialog.getByLabel('To verify').fill(code.slice(-10).toLowerCase())
  await next.click()
  await dialog.waitFor({ state: 'detached' })
  return code
}

const unlock = async (page: Page, master = password) => {
  await page.getByLabel('Master password').fill(master)
  await page.getByRole('button', { name: 'Unlock' }).click()
}

async function addItem(page: Page, title: string, secret: string, owner: 'Only me' | 'Company vault' = 'Only me') {
  await page.getByRole('button', { name: 'New item' }).click()
  const editor = page.getByRole('dialog', { name: 'New item' })
  await editor.getByLabel(/^Title/).fill(title)
  await editor.getByLabel('Password', { exact: true }).fill(secret)
  await editor.getByRole('radio', { name: new RegExp(owner) }).check()
  await editor.getByRole('button', { name: 'Save' }).click()
  await editor.waitFor({ state: 'detached' })
}

test('a vault whose making nobody confirmed opens on the phone, with a recovery key to keep', async () => {
  const ada = await visit('/Vault', { person: 'ada' })
  let made = 0
  await ada.route('**/api/vault/profile/init', async route => {
    made++
    await route.fetch()
    await route.abort()
  })
  await ada.route('**/api/vault/profile', route => (made ? route.abort() : route.continue()))
  await setUp(ada)
  await ada.getByText('The server cannot be reached').waitFor()
  await ada.close()

  const phone = await visit('/Vault', { person: 'ada', width: 390 })
  await unlock(phone, 'something else entirely')
  await phone.getByText('The master password is not right.').waitFor()
  await unlock(phone)
  await keepRecoveryKey(phone)
  await phone.getByRole('button', { name: 'Lock' }).click()
  await unlock(phone)
  await phone.getByRole('button', { name: 'Lock' }).waitFor()
  expect(await phone.getByRole('dialog').count()).toBe(0)
})

test('a forgotten master password is replaced with the recovery key and an administrator’s approval', async () => {
  const bea = await visit('/Vault', { person: 'bea' })
  await setUp(bea)
  const code = await keepRecoveryKey(bea)
  await addItem(bea, 'Router', 'plover-71', 'Company vault')
  await bea.getByRole('button', { name: 'Lock' }).click()
  await bea.getByRole('button', { name: 'I forgot my master password' }).click()
  const dialog = bea.getByRole('dialog', { name: 'Recover your vault' })
  await dialog.getByLabel('Recovery key').fill(code.replace(/.$/, letter => (letter === '0' ? '4' : '0')))
  await dialog.getByRole('button', { name: 'Next' }).click()
  await dialog.getByText('Invalid recovery key.').waitFor()
  await dialog.getByLabel('Recovery key').fill(code.toLowerCase())
  await dialog.getByRole('button', { name: 'Next' }).click()
  await dialog.getByRole('button', { name: 'Ask for approval' }).click()

  const ada = await visit('/Inbox', { person: 'ada' })
  await ada.getByText('Bea asks for your approval to recover their vault').first().click()
  await ada.getByText('Approve it under People, in the menu beside their name.').last().waitFor()
  await ada.getByRole('button', { name: 'Open', exact: true }).click()
  // Nobody else is there to be taken for her.
  await ada.getByRole('button', { name: /^Actions for/ }).click()
  await ada.getByRole('menuitem', { name: 'Approve vault recovery' }).click()
  await ada.getByRole('button', { name: 'Approve' }).click()
  await ada.getByText('Bea can choose a new master password now').first().waitFor()

  const next = 'four other words today'
  await dialog.getByLabel('New master password').fill(next)
  await dialog.getByLabel('Repeat the master password').fill(next)
  await dialog.getByRole('button', { name: 'Restore vault' }).click()
  const stepUp = bea.getByRole('dialog', { name: 'Verify it is you' })
  await stepUp.getByRole('button', { name: /^Email/ }).click()
  await stepUp.getByText('Code sent to').waitFor()
  await bea.keyboard.type((await readMailTo('bea@example.com')).code)
  await bea.keyboard.press('Enter')
  expect(await keepRecoveryKey(bea)).not.toBe(code)
  await bea.getByRole('button', { name: 'Lock' }).click()
  await unlock(bea, next)
  await bea.getByRole('listitem').filter({ hasText: 'Router' }).waitFor()

  // What would be lost with her is said before she goes.
  await ada.getByRole('button', { name: 'Actions for Bea' }).click()
  await ada.getByRole('menuitem', { name: 'Remove from workspace' }).click()
  await ada.getByText('Company items of the vault that only they can open: 1').waitFor()
  await ada.getByRole('button', { name: 'Remove', exact: true }).click()
  await bea.getByRole('listitem').filter({ hasText: 'Router' }).waitFor({ state: 'detached' })
})

test('somebody who is in no workspace any more still reaches their vault', async () => {
  const una = await visit('/', { person: 'una', workspace: '' })
  await una.getByRole('heading', { name: 'You are in no workspace yet' }).waitFor()
  await una.getByRole('navigation', { name: 'Apps' }).getByRole('link', { name: 'Vault' }).click()
  await setUp(una)
  await keepRecoveryKey(una)
  await una.getByRole('button', { name: 'New item' }).waitFor()
})

/** All that lies in a folder, as it is. */
const readAll = (folder: string): Buffer =>
  Buffer.concat(
    readdirSync(folder, { recursive: true, encoding: 'utf8' })
      .map(name => join(folder, name))
      .filter(path => statSync(path).isFile())
      .map(path => readFileSync(path)),
  )

test('nobody finds an item or its password in the database, in what is logged, or in what the browser sends and keeps', async () => {
  const DATA_DIR = makeFolder()
  const server = await startServer({ DATA_DIR })
  const ada = await visit('about:blank', { person: 'ada' }, server)
  let sent = ''
  ada.on('request', request => (sent += `${request.url()} ${request.postData()}`))
  ada.on('websocket', socket => socket.on('framesent', ({ payload }) => (sent += payload.toString())))
  await ada.goto('/Vault')
  await setUp(ada)
  await keepRecoveryKey(ada)
  await addItem(ada, 'Kestrelbank', 'plover-heron-71')
  await ada.getByRole('listitem').filter({ hasText: 'Kestrelbank' }).waitFor()
  const kept = await ada.evaluate(() => JSON.stringify([localStorage, sessionStorage]))
  await ada.close()
  await server.stop()

  const stored = readAll(DATA_DIR)
  // What is no secret is found there.
  expect([stored.includes('ada@example.com'), sent.includes('"encryptedPayload":"')]).toEqual([true, true])
  for (const secret of ['Kestrelbank', 'plover-heron', password])
    for (const place of [stored, Buffer.from(sent), Buffer.from(kept), Buffer.from(server.output())])
      expect(place.includes(secret)).toBe(false)
})
