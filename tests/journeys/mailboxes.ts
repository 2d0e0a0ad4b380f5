import { afterAll, beforeAll, expect, test } from 'vitest'
import { openServer } from '#tests/app.ts'
import { visit } from '#tests/journey.ts'
import { startMailHost } from '#tests/mailHost.ts'
import { readMail } from '#tests/mails.ts'

let server: Awaited<ReturnType<typeof openServer>>
let host: Awaited<ReturnType<typeof startMailHost>>
beforeAll(async () => {
  host = await startMailHost()
  server = await openServer({ ...host.settings, PREVIEW_ACCOUNTS: '*' })
})
afterAll(async () => {
  await server?.stop()
  await host?.stop()
})
const patient = { timeout: 20_000 }

test('somebody connects their mailbox, and writes from it to a colleague who answers', async () => {
  for (const subject of ['Night boats', 'Pier 3'])
    await host.deliver('ada@mail.test', { from: 'Ben <ben@mail.test>', to: 'ada@mail.test', subject, text: subject })
  const { imap, smtp } = await host.endpointsOf('ada@mail.test')
  const page = await visit('/WorkspaceEmail', { person: 'ada' }, server)
  const field = (name: string) => page.getByRole('dialog').getByRole('textbox', { name, exact: true })
  const press = (name: string) => page.getByRole('button', { name, exact: true }).click()
  const enterPassword = (password: string) => field('Password').fill(password)

  await press('Connect email')
  await field('Email address').fill('ada@mail.test')
  await field('Name').fill('Ada Lund')
  await press('Continue')
  await enterPassword('wrong')
  await field('IMAP server').fill(imap.host)
  await field('Port').first().fill(`${imap.port}`)
  await field('SMTP server').fill(smtp.host)
  await field('Port').last().fill(`${smtp.port}`)
  await press('Continue')
  await press('Save connection')
  await page.getByText('The mail server does not take this name and password.').waitFor(patient)
  await press('Configure')
  await press('Change servers or password')
  await enterPassword('mail')
  await press('Save connection')

  await press('Choose folders to receive')
  await expect.poll(() => page.getByRole('checkbox', { name: 'Inbox' }).isChecked()).toBe(true)
  expect(await page.getByRole('checkbox', { name: 'Trash' }).isChecked()).toBe(false)
  await press('Save connection')
  await press('Verify sender')
  await press('Request verification code')
  const { text } = await readMail(server.DATA_DIR, 'ada@mail.test')
  await page.getByLabel('Mailbox verification code').fill(/^[\w-]{32}$/m.exec(text)![0])
  await press('Verify sender address')
  await press('Open mailbox')

  const mails = page.getByRole('region', { name: 'Email messages' }).getByRole('article')
  await mails.filter({ hasText: 'Pier 3' }).waitFor(patient)
  await host.deliver('ada@mail.test', { from: 'ben@mail.test', subject: 'One more thing', text: 'Bring the lamp.' })
  await mails.filter({ hasText: 'One more thing' }).getByRole('button', { name: 'One more thing' }).click(patient)
  await press('Reply')
  await page.getByRole('textbox', { name: 'Email message' }).click()
  await page.keyboard.type('I will')
  await press('Review')
  await page.getByRole('checkbox', { name: 'I reviewed the recipients' }).check()
  await press('Send')
  await press('Undo send')
  await page.getByRole('textbox', { name: 'Email message' }).getByText('I will').waitFor()
  await press('Review')
  await page.getByRole('checkbox', { name: 'I reviewed the recipients' }).check()
  await press('Send')
  await expect.poll(() => host.sent.length, patient).toBe(1)
  expect(host.sent[0]).toMatchObject({ to: ['ben@mail.test'], from: 'ada@mail.test' })
  await page.getByRole('navigation', { name: 'Email' }).getByRole('button', { name: 'Outgoing' }).click()
  await mails.filter({ hasText: 'Accepted by mail provider' }).waitFor(patient)
  await mails.filter({ hasText: 'Cancelled' }).waitFor()

  // The sent mail lies on the mail server too, and is found again when its folder has another name.
  await mails.filter({ hasText: 'Accepted by mail provider' }).getByRole('button').first().click()
  await press('Copy original to server folder')
  await page.getByRole('dialog').getByRole('button', { name: 'Copy', exact: true }).click()
  await page.getByText('Copied to Sent').waitFor(patient)
  const other = await host.open('ada@mail.test')
  await other.mailboxRename('Sent', 'Posted')
  await other.logout()
  await page.getByRole('navigation', { name: 'Email' }).getByRole('button', { name: 'Server actions' }).click()
  await page.getByRole('button', { name: 'Read original action and review paths' }).first().click()
  await press('Manage original server location')
  await press('Check original server state')
  await page.getByRole('dialog').getByText('Posted').waitFor(patient)
  await page.getByText('Original bytes observed').last().waitFor()
})
