import type { Page } from 'playwright-core'
import { expect, onTestFinished, test } from 'vitest'
import { openServer } from '#tests/app.ts'
import { findPort } from '#tests/findPort.ts'
import { startIdentityProvider } from '#tests/identityProvider.ts'
import { chooseAdvancedView, ask, readMailTo, visit } from '#tests/journey.ts'
import { password } from '#tests/people.ts'

async function signIn(page: Page, email: string, password: string) {
  await page.getByLabel('Email').fill(email)
  await page.getByLabel('Password', { exact: true }).fill(password)
  await page.keyboard.press('Enter')
}

/** The frame stands, so the person is in. */
const seeWorkspace = (page: Page) => page.getByText('Studio').first().waitFor()

test('a wrong password goes and the address stays; the right one opens the workspace, also after a reload', async () => {
  const page = await visit('/')
  await signIn(page, 'ada@example.com', 'Wrong-1')
  await page.getByRole('alert').getByText('The email address or the password is wrong.').waitFor()
  await expect.poll(() => page.getByLabel('Password', { exact: true }).inputValue()).toBe('')
  expect(await page.getByLabel('Email').inputValue()).toBe('ada@example.com')
  await page.keyboard.type(password)
  await page.keyboard.press('Enter')
  await seeWorkspace(page)
  await page.reload()
  await seeWorkspace(page)
})

test('with two steps a mailed code opens the workspace, and the session ends from another browser', async () => {
  const other = await visit('/Settings?section=security', { person: 'bea' })
  const { challengeToken: challenge_token } = await ask(other, 'bea', '/auth/security/step-up', {})
  await ask(other, 'bea', '/auth/security/send', { challenge_token, channel: 'email' })
  const { code } = await readMailTo('bea@example.com')
  await ask(other, 'bea', '/auth/security/step-up/verify', { challenge_token, code })
  await ask(other, 'bea', '/auth/security/enabled', { enabled: true, password })

  const page = await visit('/')
  await signIn(page, 'bea@example.com', password)
  await page.getByRole('button', { name: 'Email b•••@example.com' }).click()
  await page.getByText('Code sent to').waitFor()
  await page.getByLabel('Verification code').fill('12345')
  await page.keyboard.press('Enter')
  await page.getByText('The code has six digits.').waitFor()
  const mailed = await readMailTo('bea@example.com')
  await page.getByLabel('Verification code').fill(mailed.code)
  await page.keyboard.press('Enter')
  await seeWorkspace(page)

  await other.reload()
  await other.getByRole('button', { name: 'Sign out all other sessions' }).click()
  await other.getByRole('dialog').getByRole('button', { name: 'Sign out' }).click()
  await page.getByLabel('Password', { exact: true }).waitFor()
})

test('with a temporary password people get no further than to a new one', async () => {
  const admin = await visit('about:blank', { person: 'ada' })
  const set = {
    headers: { authorization: 'Bearer ada', 'x-workspace-id': 'workspace' },
    data: { customPassword: 'Welcome-1' },
  }
  await admin.request.patch('/api/workspaces/workspace/auth', set)
  const users = [{ email: 'eda@example.com', full_name: 'Eda' }]
  await ask(admin, 'ada', '/functions/createWorkspaceUsers', { workspaceId: 'workspace', users })

  const page = await visit('/Settings')
  await signIn(page, 'eda@example.com', 'Welcome-1')
  await page.getByRole('button', { name: 'Email e•••@example.com' }).click()
  await page.getByLabel('Verification code').fill((await readMailTo('eda@example.com')).code)
  await page.keyboard.press('Enter')
  await page.getByRole('heading', { name: 'Change your password' }).waitFor()
  await page.goto('/Spaces')
  const save = page.getByRole('button', { name: 'Save and continue' })
  const type = async (next: string) => {
    await page.getByLabel('Current temporary password').fill('Welcome-1')
    await page.getByLabel('New password', { exact: true }).fill(next)
    await page.getByLabel('Repeat new password').fill(next)
  }
  await type('Welcome-1')
  await page.getByText('Must differ from current password').waitFor()
  expect(await save.isDisabled()).toBe(true)
  await type('My-own-1')
  await save.click()
  await seeWorkspace(page)
  expect(await ask(page, '', '/auth/login', { email: 'eda@example.com', password: 'Welcome-1' })).toBe(401)
})

test('an invitation lets in a new person, and somebody who has an account after they have signed in', async () => {
  const admin = await visit('about:blank', { person: 'ada' })
  const invite = async (email: string) => {
    await ask(admin, 'ada', '/workspaces/workspace/invites', { workspace_id: 'workspace', email })
    const { token } = await readMailTo(email)
    return `/invite/${token}`
  }
  const newcomer = await visit(await invite('cem@example.com'))
  expect(await newcomer.getByLabel('Email').inputValue()).toBe('cem@example.com')
  await newcomer.getByLabel('Full name').fill('Cem')
  for (const name of ['New password', 'Repeat the password']) await newcomer.getByLabel(name).fill('Hello-123')
  await newcomer.getByRole('button', { name: 'Join' }).click()
  await chooseAdvancedView(newcomer)
  await seeWorkspace(newcomer)

  const known = await visit(await invite('una@example.com'))
  await known.getByRole('heading', { name: 'Join Example' }).waitFor()
  await known.getByLabel('Password', { exact: true }).fill(password)
  await known.keyboard.press('Enter')
  await seeWorkspace(known)

  const somebodyElse = await visit(await invite('dora@example.com'), { person: 'gil' })
  await somebodyElse.getByText('This invitation is for dora@example.com.').waitFor()
})

test('people sign in with their company, and come back to where they were', async () => {
  const company = await startIdentityProvider()
  onTestFinished(company.stop)
  const PORT = String(await findPort())
  const address = `http://localhost:${PORT}`
  const server = await openServer({ PORT, SIGN_ON: company.settings })
  onTestFinished(() => server.stop())
  const page = await visit('/Settings?section=security', {}, { address })
  await page.getByLabel('Email').fill('ada@example.com')
  await page.getByRole('button', { name: 'Company sign-on' }).click()
  await page.getByLabel('Who are you?').fill('ada@elsewhere.test')
  await page.getByRole('button', { name: 'Continue' }).click()
  await page.getByText('did not confirm an address of your company').waitFor()
  await page.getByLabel('Email').fill('ada@example.com')
  await page.getByRole('button', { name: 'Company sign-on' }).click()
  await page.getByRole('button', { name: 'Continue' }).click()
  await page.getByRole('tab', { name: 'Account security' }).waitFor()
  expect(page.url()).toBe(`${address}/Settings?section=security`)
})
