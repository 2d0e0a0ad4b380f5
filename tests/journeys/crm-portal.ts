import { expect, onTestFinished, test } from 'vitest'
import { openCrmServer } from '#tests/crmServer.ts'
import { visit } from '#tests/journey.ts'
import { readMail } from '#tests/mails.ts'

test('a customer is invited where nobody signs up alone, makes an account by mail, and joins their page', async () => {
  const server = await openCrmServer({ SIGN_UP: '0' })
  onTestFinished(() => server.stop())
  const ada = await visit('/CRM?section=companies&customer=linden', { person: 'ada' }, server)
  const access = ada.getByRole('region', { name: 'Customer portal access' })
  await access.getByRole('button', { name: 'Invite customer' }).click()
  const dialog = ada.getByRole('dialog')
  await dialog.getByLabel('Intended account email').fill('sara@linden.example')
  await dialog.getByRole('checkbox').check()
  await dialog.getByRole('button', { name: 'Create customer invitation' }).click()
  const link = await access.getByRole('link', { name: 'Open customer invitation' }).getAttribute('href')
  await access.getByText('Waiting for account verification').waitFor()

  const sara = await visit(link!, {}, server)
  await sara.getByText('Join Example').waitFor()
  await sara.getByRole('button', { name: 'Set up an account by email' }).click()
  await sara.getByRole('button', { name: 'Send the link' }).click()
  const { text } = await readMail(server.DATA_DIR, 'sara@linden.example')
  const address = new URL(/https?:\S+email_signup=\S+/.exec(text)![0])
  await sara.goto(address.pathname + address.search)
  await sara.getByLabel('Full name').fill('Sara')
  for (const name of ['New password', 'Repeat the password']) await sara.getByLabel(name).fill('Dock-street-4')
  await sara.getByRole('button', { name: 'Create account' }).click()
  await sara.getByRole('button', { name: 'Join' }).click()
  await sara.getByText('Nothing is shared with you at the moment.').waitFor()
  await access.getByText('Customer account joined').waitFor()

  await access.getByRole('button', { name: 'Revoke this customer access' }).click()
  await sara.getByText('Nothing is open to you here').waitFor()
  expect(await sara.getByText('Example', { exact: true }).count()).toBe(0)
})
