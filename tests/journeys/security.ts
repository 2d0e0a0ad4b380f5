import type { Page } from 'playwright-core'
import { onTestFinished, test } from 'vitest'
import { openServer } from '#tests/app.ts'
import { visit } from '#tests/journey.ts'
import { readMail } from '#tests/mails.ts'
import { password } from '#tests/people.ts'

test('a device that the person ends from another one is signed out at once', async () => {
  const here = await visit('/Settings?section=security', { person: 'ada' })
  const answer = await here.request.post('/api/auth/login', { data: { email: 'ada@example.com', password } })
  const { token } = (await answer.json()) as { token: string }
  const there = await visit('/Settings?section=security', { person: token })
  await there.getByText('This session').waitFor()

  await here.reload()
  await here.getByRole('button', { name: 'Sign out', exact: true }).nth(1).click()
  await here.getByRole('dialog').getByRole('button', { name: 'Sign out' }).click()
  await there.getByRole('textbox', { name: 'Email' }).waitFor()
  await here.getByText('Sign out all other sessions').waitFor({ state: 'detached' })
})

test('what somebody has begun is there again when their session has ended by itself and they sign in', async () => {
  const page = await visit('about:blank', { person: 'ada' })
  const account = { email: 'ada@example.com', password }
  for (const [path, begin, field, kept] of [
    [
      '/FormBuilder?template_type=feedback',
      'Dropdown',
      'Field label',
      (of: Page) => of.getByRole('button', { name: 'Branch' }),
    ],
    [
      '/Calendar',
      'New event',
      'Title',
      (of: Page) => of.getByRole('textbox', { name: 'Title' }).and(of.locator('[value=Branch]')),
    ],
  ] as const) {
    const { token } = await (await page.request.post('/api/auth/login', { data: account })).json()
    const there = await visit(path, { person: token })
    await there.getByRole('button', { name: begin }).first().click()
    await there.getByRole('textbox', { name: field, exact: true }).fill('Branch')
    await kept(there).waitFor()
    await page.request.post('/api/auth/logout', { headers: { authorization: `Bearer ${token}` } })
    await there.getByRole('textbox', { name: 'Email' }).fill(account.email)
    await there.getByLabel('Password', { exact: true }).fill(password)
    await there.keyboard.press('Enter')
    await there.waitForFunction(
      () => localStorage.getItem('access_token') && localStorage.getItem('ririda:last-workspace'),
    )
    await there.goto(path)
    await kept(there).waitFor()
  }
})

test('a mobile number takes messages once its owner has entered the code', async () => {
  const server = await openServer({ SMS: 'files' })
  onTestFinished(() => server.stop())
  const page = await visit('/Settings?section=notifications', { person: 'ada' }, server)
  await page.getByRole('button', { name: 'Verify number' }).click()
  await page.getByRole('textbox', { name: 'Mobile number' }).fill('۰۹۱۲ ۱۲۳ ۴۵۶۷')
  await page.keyboard.press('Enter')

  // Codes to sign in can go there from then on, so it has to be her.
  const stepUp = page.getByRole('dialog', { name: 'Verify it is you' })
  await stepUp.getByRole('button', { name: /^Email/ }).click()
  await stepUp.getByText('Code sent to').waitFor()
  await page.keyboard.type((await readMail(server.DATA_DIR, 'ada@example.com')).code)
  await page.keyboard.press('Enter')

  await page.getByText('Code sent to:').waitFor()
  await page.keyboard.type((await readMail(server.DATA_DIR, '+989121234567', 'sms')).code)
  await page.keyboard.press('Enter')
  await page.getByText('Mobile number verified').first().waitFor()
  await page.getByRole('dialog').waitFor({ state: 'detached' })

  await page.getByRole('switch', { name: 'SMS' }).click()
  await page.getByRole('button', { name: 'Save notifications' }).click()
  await page.getByText('Notification settings saved').waitFor()
  await page.getByRole('button', { name: 'Test', exact: true }).nth(2).click()
  await page.getByText('Test SMS accepted').waitFor()
  await readMail(server.DATA_DIR, '+989121234567', 'sms')
})
