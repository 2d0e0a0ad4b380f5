import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { visit } from '#tests/journey.ts'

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
  const code = await keepRecoveryKey(phone)
  await phone.getByRole('button', { name: 'Lock' }).click()
  await unlock(phone)
  await phone.getByRole('button', { name: 'Lock' }).waitFor()
  expect(await phone.getByRole('dialog').count()).toBe(0)

  // She forgets the password.
  await phone.getByRole('button', { name: 'Lock' }).click()
  await phone.getByRole('button', { name: 'I forgot my master password' }).click()
  const dialog = phone.getByRole('dialog', { name: 'Recover your vault' })
  await dialog.getByLabel('Recovery key').fill(code)
})
